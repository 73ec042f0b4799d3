/*
 * Shows the sheet in which a chat is begun, a group is made or people are added to a group,
 * depending on `addToGroupId` and the chosen mode. One NewChatState holds what is typed and
 * chosen; the tabs, the panes and the foot read it and call its methods. Whatever may end with an
 * id goes through `closeWith`, which closes the sheet with that id.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './groups.module.css'
import { refusedOr } from './infoActions.ts'
import { groupFailure, type NewChatMode, NewChatState } from './NewChatState.ts'
import { PeoplePicker } from './PeoplePicker.tsx'
import type { NewChatInput } from './screens.ts'
import { TemplatePane } from './TemplatePane.tsx'

const MODES = [
  { value: 'person', label: 'Ek aadmi', testId: 'new-chat-person' },
  { value: 'template', label: 'Nuskhe se', testId: 'new-chat-template' },
  { value: 'byHand', label: 'Apni marzi', testId: 'new-chat-by-hand' },
] as const satisfies readonly { value: NewChatMode; label: string; testId: string }[]

export default observer(function NewChatSheet(props: ScreenProps<NewChatInput, string>) {
  const { addToGroupId, addToGroupName = '', close } = props
  const app = useApp()
  // The initializer runs for the first render only, so the choices outlive every redraw, and a
  // later change of `addToGroupId` wouldn't reach the state.
  const [state] = useState(() => new NewChatState(app, addToGroupId))
  const work = useWork(() => ({ name: state.name }))
  useEffect(() => void state.known.load(), [state])
  const { mode, known, making, action } = state
  useBusy(action.busy)
  // Without an id the sheet stays open. Only an error of the action becomes a snack here; why a
  // group wasn't made is told by the SureButton in the foot, which is given the words for it.
  const closeWith = async (work: Promise<string | undefined>) => {
    const id = await work
    if (id) close(id)
    else if (action.error) snack(action.error, { tone: 'error' })
  }
  // Going back does nothing while the action is busy or a group is being saved; otherwise it
  // closes without an id. The foot waits for the known lists. The tabs need templates and no group
  // to add to: where they are missing, nothing here changes the mode, and it stays 'person'.
  return (
    <Page
      testId="new-chat"
      title={addToGroupId ? `Log jodo — ${addToGroupName}` : 'Nayi baat'}
      backTestId="new-chat-back"
      onBack={() => action.busy || making.saving.state === 'saving' || close()}
      bottom={known.value && <Foot state={state} closeWith={closeWith} />}
    >
      <LoadView of={known} failed={refusedOr(app, 'Suchi nahi mili')(known.failure)}>
        {({ templates }) => (
          <SureFields of={making.saving} work={work}>
            {!addToGroupId && templates && <Tabs items={MODES} value={mode} onPick={state.show} />}
            {mode === 'byHand' && (
              <div className={styles.name}>
                <CustomTextField
                  label="Group ka naam"
                  hint="jaise: Bank jama — Mahua"
                  value={state.name}
                  maxLength={80}
                  testId="new-chat-name"
                  onChange={state.setName}
                />
              </div>
            )}
            {mode === 'template' ? (
              <TemplatePane state={state} />
            ) : (
              <PeoplePicker state={state} onTap={(person) => closeWith(state.writeTo(person))} />
            )}
          </SureFields>
        )}
      </LoadView>
    </Page>
  )
})

interface FootProps {
  state: NewChatState
  closeWith: (work: Promise<string | undefined>) => Promise<void>
}

/**
 * Adding people has a plain button, which gets no `onTap` while nobody is chosen. A chat with one
 * person needs no foot, as tapping the row begins it. Both ways of making a group share one
 * SureButton, since they share one saving.
 */
const Foot = observer(function Foot({ state, closeWith }: FootProps) {
  const app = useApp()
  const { mode, selected, making, action, preview, addToGroupId } = state
  const count = selected.size
  if (addToGroupId) {
    return (
      <PageFoot>
        <CustomButton
          label={count ? `${count} log jodo` : 'Log chuniye'}
          busy={action.busy}
          testId="new-chat-add"
          onTap={count ? () => closeWith(state.addPeople()) : undefined}
        />
      </PageFoot>
    )
  }
  if (mode === 'person') return null
  const makeByHand = () => {
    // What may have arrived goes out as it was, whatever the form says.
    const isOpen = !making.saving.locked
    // A name of blanks counts as none, because `makeByHand` trims it before sending.
    if (isOpen && !state.name.trim()) return snack('Group ka naam likhiye', { tone: 'warning' })
    if (isOpen && count === 0) return snack('Kam se kam ek aadmi chuniye', { tone: 'warning' })
    return closeWith(state.makeByHand())
  }
  // `makeFromTemplate` sends nothing without a fresh preview, so the button offers the making
  // under the same condition.
  const isReady = preview?.fresh !== undefined
  // By hand with two people chosen this gives "Group banao (2)". A template whose preview isn't
  // there yet gives "Nuskha chuniye" and no `onSave`.
  const [label, onSave] =
    mode === 'byHand'
      ? [`Group banao (${count})`, makeByHand]
      : isReady
        ? ['Group banao', () => closeWith(state.makeFromTemplate())]
        : ['Nuskha chuniye', undefined]
  return (
    <PageFoot>
      <SureButton
        of={making.saving}
        label={label}
        refused={(refusal) => groupFailure(app.get(Bhasha), refusal)}
        testId="new-chat-make"
        errorTestId="new-chat-error"
        onSave={onSave}
      />
    </PageFoot>
  )
})
