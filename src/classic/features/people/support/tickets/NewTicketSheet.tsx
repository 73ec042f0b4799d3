/*
 * The form in which a ticket is written. What is typed, picked and attached lives in one
 * NewTicketState: the fields write through its `change`, files come through its `upload`, and the
 * button goes through its `send`. The sheet closes once the ticket is saved, and stays open
 * otherwise, so that the input can be mended or sent again.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import type { SupportTicket } from '#data/people/support/SupportTickets.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { AttachIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { SupportAttachmentList } from '../attachments/SupportAttachmentList.tsx'
import { supportTexts } from '../texts/index.ts'
import { FileTrouble } from './FileTrouble.tsx'
import { NewTicketState } from './NewTicketState.ts'
import { CATEGORIES } from './ticketWords.tsx'

/**
 * The chips stand in this order, and each value is also the key of its text. 'normal' is what
 * NewTicketState starts with.
 */
const PRIORITIES = ['low', 'normal', 'high'] as const

export default observer(function NewTicketSheet({ close }: ScreenProps<object, Pick<SupportTicket, 'id' | 'subject'>>) {
  const t = useTexts(supportTexts)
  const app = useApp()
  // Made once by the initialiser: a new one at each drawing would lose what is typed.
  const [state] = useState(() => new NewTicketState(app))
  const { upload, attachments, entry } = state
  // `send` answers undefined for several reasons: something is missing, a file failed, the save
  // didn't end well, or the ticket is saved but wasn't found again. Only the last may close the
  // sheet, hence the look at `saving.state`.
  const send = async () => {
    const ticket = await state.send()
    if (ticket) close(ticket)
    // Its answer was lost: the ticket is there, and stands in the list behind.
    else if (entry.saving.state === 'saved') close()
  }
  // The attach label counts what has arrived, not what was picked: if the first file fails,
  // `attachments` is still empty and the label stays the one for a first file, with FileTrouble
  // above it.
  return (
    <div className={shared.stack14}>
      <SheetHead title={t.newSupportTicket} />
      <SureFields of={entry}>
        <CustomTextField
          label={t.subject}
          value={state.subject}
          testId="ticket-subject"
          onChange={(subject) => state.change({ subject })}
        />
        <b>{t.category}</b>
        <ChoiceChips
          label={t.category}
          items={CATEGORIES.map((value) => ({ value, label: t[value] }))}
          value={state.category}
          onPick={(category) => state.change({ category })}
        />
        <b>{t.priority}</b>
        <ChoiceChips
          label={t.priority}
          items={PRIORITIES.map((value) => ({ value, label: t[value] }))}
          value={state.priority}
          onPick={(priority) => state.change({ priority })}
        />
        <CustomTextField
          label={t.describeIssue}
          lines={8}
          value={state.body}
          testId="ticket-body"
          onChange={(body) => state.change({ body })}
        />
        <SupportAttachmentList attachments={attachments} />
        <FileTrouble of={upload} />
        <CustomButton
          kind="outlined"
          icon={<AttachIcon />}
          label={attachments.length > 0 ? t.addAnother : t.addAttachment}
          busy={upload.busy}
          testId="ticket-attach"
          onTap={upload.pick}
        />
      </SureFields>
      <SureButton
        of={entry.saving}
        label={t.submitTicket}
        wrong={state.wrong}
        refused={() => t.ticketNotSent}
        testId="ticket-send"
        errorTestId="ticket-error"
        // Without it the ticket would go without the photo that is just coming.
        onSave={upload.busy ? undefined : send}
      />
    </div>
  )
})
