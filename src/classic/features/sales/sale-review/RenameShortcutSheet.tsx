/*
 * A sheet in which a product gets a label of the shop's own. The field starts from the saved label
 * or the product's name, and both the button and the field's submit lead to the same save, which
 * trims the text, checks it and sends it through one Action. A success closes the sheet with the
 * trimmed label, which is what its opener receives; a refusal leaves it open. While the Action is
 * busy, the field is disabled and Cancel does nothing.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { saveDisplayName } from '#data/stock/brands/saveDisplayName.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { goToText } from '#kit/controls/typedText.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { CheckedSealIcon, EditIcon, LabelIcon, StockIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './sheets.module.css'
import { saleReviewTexts } from './texts/index.ts'

export interface NamedProduct {
  readonly productId: string
  /** As the row shows it. */
  readonly name: string
  /** Given to it earlier. */
  readonly savedLabel?: string | undefined
}

/**
 * Handed to the field as its limit; save itself checks only the lower one.
 */
const MOST_LETTERS = 240

export default observer(function RenameShortcutSheet({
  productId,
  close,
  ...props
}: ScreenProps<NamedProduct, string>) {
  const { name, savedLabel } = props
  const app = useApp()
  const t = useTexts(saleReviewTexts)
  const { product } = useTexts(olderTexts)
  const { cancel } = useTexts(commonTexts)
  const { notSaved } = useTexts(formTexts)
  // Kept in state so that one Action lives as long as the sheet: a new one at each render would
  // lose its busy flag and its error.
  const [saving] = useState(() => new Action(app))
  // A saved label of nothing but spaces counts as none, and the name is offered instead.
  const [label, setLabel] = useState(savedLabel?.trim() ? savedLabel : name)
  const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null)
  // What is typed takes its place.
  useEffect(() => goToText(field.current), [])
  useBusy(saving.busy)
  const save = async () => {
    // Trimmed once, so that the check, the id, the request and the result all use the same text.
    const typed = label.trim()
    const saved = await saving.run(async () => {
      // Spreading counts code points, not UTF-16 units: a lone emoji has a length of 2 but counts
      // as 1 and is refused as too short.
      if ([...typed].length < 2) return new Refusal(typed ? t.labelTooShort : t.labelEmpty)
      const answer = await saveDisplayName(app, productId, typed, saving.idFor(typed))
      return answer.success ? typed : new Refusal(failureText(app.get(Bhasha), answer, notSaved))
    })
    // No accepted label is undefined, since it has at least two characters, so this can only be a
    // run without a result.
    if (saved === undefined) return
    close(saved)
    SnackbarHelper.showSuccess(t.labelSaved)
  }
  return (
    <div className={shared.stack14}>
      <SheetHead
        busy={saving.busy}
        title={
          <>
            <LabelIcon className={styles.tag} width={22} />
            {t.renameShortcut}
          </>
        }
      />
      <p className={shared.soft13}>{t.renameExplained}</p>
      <div className={styles.product}>
        <StockIcon width={20} />
        <span>
          <small className={shared.soft13}>{product}</small>
          <b data-lines="4">{name}</b>
        </span>
      </div>
      <CustomTextField
        ref={field}
        autoFocus
        label={t.yourLabel}
        hint={t.labelHint}
        icon={<EditIcon width={20} />}
        lines={2}
        maxLength={MOST_LETTERS}
        enterKey="done"
        value={label}
        error={saving.error}
        disabled={saving.busy}
        testId="rename-shortcut-label"
        onChange={setLabel}
        onSubmit={save}
      />
      <div className={styles.buttons}>
        <CustomButton label={cancel} kind="outlined" onTap={saving.busy ? undefined : () => close()} />
        <CustomButton
          label={saving.busy ? t.saving : t.saveShortcut}
          icon={<CheckedSealIcon />}
          busy={saving.busy}
          testId="rename-shortcut-save"
          onTap={save}
        />
      </div>
    </div>
  )
})
