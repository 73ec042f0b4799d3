/*
 * Shows which register wordings will be learned for products, and lets the user correct them
 * before the stock is sent. The card and the sheet both draw on one filter over the review's sent
 * rows, which keeps counted rows whose wording differs from the product's name. The card works it
 * out afresh at each render, and again when its button is tapped, so the sheet starts from the
 * rows as they are then. The sheet edits a copy of the wordings and writes them to the rows only
 * on done; cancel leaves the rows as they were.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CloseIcon, ForwardIcon, LockIcon, SparkleIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { stockSetupTexts } from '../texts/index.ts'
import type { ReviewState } from './ReviewState.ts'
import styles from './review.module.css'

/**
 * One line of the card or the sheet. The row is kept along with its texts because the sheet writes
 * the corrected wording back to it.
 */
interface ShortcutPreview {
  readonly row: ReviewProduct
  /**
   * Trimmed and not empty: a shortcut set on the row goes before the brand name that was read.
   * Letter case alone makes no shortcut, so "ROYAL" for the product "Royal" is left out.
   */
  readonly text: string
  readonly product: string
}

/** What the register writes for a product, where that isn't its name: the server learns it with the stock. */
const shortcutsOf = (rows: readonly ReviewProduct[]): readonly ShortcutPreview[] =>
  rows
    .filter(({ isMissing, quantity = 0 }) => !isMissing && quantity > 0)
    .map((row) => ({ row, text: row.said.shortcut?.trim() || row.item.brandName.trim(), product: row.name.trim() }))
    .filter(({ text, product }) => text && product && text.toLowerCase() !== product.toLowerCase())

/**
 * With five shortcuts the card lists three and says that two more follow; with exactly three that
 * line is left out.
 */
const SHOWN = 3

/** Says that the register will be read better next time. */
export const ShortcutCard = observer(function ShortcutCard({ review }: { review: ReviewState }) {
  const t = useTexts(stockSetupTexts)
  const { close } = useTexts(commonTexts)
  const all = shortcutsOf(review.sentRows)
  // The return stands below the hooks, which React needs to run in the same order at each render.
  if (review.hidesShortcuts || all.length === 0) return null
  return (
    <section className={styles.shortcuts} data-testid="ai-stock-shortcuts">
      <header>
        <SparkleIcon width={20} />
        <b>{t.willBeLearned(all.length)}</b>
        <IconButton label={close} icon={<CloseIcon width={20} />} onTap={review.hideShortcuts} />
      </header>
      <p className={shared.soft14}>{t.futureMatch}</p>
      {all.slice(0, SHOWN).map(({ row, text, product }) => (
        <p key={row.key}>
          "{text}" → {product}
        </p>
      ))}
      {all.length > SHOWN && <p>{t.moreRows(all.length - SHOWN)}</p>}
      <CustomButton
        kind="text"
        label={t.previewAll}
        testId="ai-stock-shortcuts-all"
        onTap={() => showSheet((close) => <ShortcutSheet all={shortcutsOf(review.sentRows)} close={close} />)}
      />
      <p className={shared.soft14}>{t.savesTyping}</p>
    </section>
  )
})

/**
 * Texts and rows belong together by their position, so the list has to keep its order and length
 * while the sheet is open.
 */
function ShortcutSheet({ all, close }: { all: readonly ShortcutPreview[]; close: () => void }) {
  const t = useTexts(stockSetupTexts)
  const common = useTexts(commonTexts)
  const { cancel } = useTexts(commonTexts)
  // Filled at the first render only; a later change of the list doesn't reach the fields.
  const [texts, setTexts] = useState(() => all.map(({ text }) => text))
  // Untouched wordings are written too, so a brand name that merely filled in becomes the row's
  // own shortcut. An emptied field passes on '', which the filter above treats as no shortcut and
  // replaces with the brand name.
  const save = () => {
    for (const [at, { row }] of all.entries()) row.setShortcut(texts[at]!.trim())
    close()
  }
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.toBeLearned} />
      <p className={shared.soft14}>{t.editLeftSide}</p>
      {all.length === 0 && <p>{t.noNewShortcuts}</p>}
      {all.map(({ row, product }, at) => {
        // What was read stays visible as a message once the field says something else, letter case
        // aside: with "Old Fort" read, "old fort" shows none and "O. Fort" does.
        const read = row.item.brandName.trim()
        return (
          <div key={row.key} className={styles.shortcut}>
            <CustomTextField
              label={t.shortcutOf(product)}
              isLabelHidden
              hint={t.shortcutText}
              value={texts[at]!}
              testId={`ai-stock-shortcut-${at}`}
              message={read && read.toLowerCase() !== texts[at]!.toLowerCase() ? t.aiRead(read) : undefined}
              onChange={(text) => setTexts(texts.with(at, text))}
            />
            <ForwardIcon width={18} />
            <span>
              <LockIcon width={14} /> {product}
            </span>
          </div>
        )
      })}
      <CustomButton label={common.done} testId="ai-stock-shortcuts-done" onTap={save} />
      <CustomButton kind="text" label={cancel} onTap={close} />
    </div>
  )
}
