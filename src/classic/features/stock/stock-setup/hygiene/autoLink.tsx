/*
 * Calls `autofixOrphans` twice: first with true for a preview, then with false to carry it out
 * once the preview is accepted. The preview sheet runs the second call through a `SureSave` and
 * closes with true when that ends as saved. Then the review is brought up to date from the lists
 * of the preview, not from the second answer.
 */
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { autofixOrphans, type OrphanAutofix } from '#data/stock/stock-setup/setupCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ReviewState } from '../review/ReviewState.ts'
import styles from '../review/review.module.css'
import { stockSetupTexts } from '../texts/index.ts'
import { areGone } from './areGone.ts'

/**
 * Rows of links drawn in the preview. With 11 links, 8 are listed and a line mentions the other 3.
 */
const SHOWN = 8

/** Lets the server link what it is sure of. It changes nothing before somebody has seen what that is. */
export async function autoLink(app: App, review: ReviewState, from: 'card' | 'sheet'): Promise<void> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  app.platform.haptics.light()
  const wait = (
    <>
      <Ring size={24} />
      <p>{t.scanningCatalog}</p>
    </>
  )
  const answer = await blockWith(wait, autofixOrphans(app, true))
  const { data } = answer
  if (!data) return SnackbarHelper.showError(failureText(app.get(Bhasha), answer, t.previewFailed))
  const { linked, deleted, flagged } = data
  // Flagged products don't count here: with 0 linked, 0 deleted and 5 flagged there is nothing to
  // confirm, so a message with the 5 replaces the sheet. The hint to tap the banner is added for
  // the card alone; from the sheet, the list is already open.
  if (linked.length + deleted.length === 0) {
    const end = from === 'card' ? ` — ${t.tapBanner}` : ''
    return SnackbarHelper.showInfo(t.noSafeLinks(flagged.length) + end)
  }
  const isDone = await showSheet<true>((close) => <Preview found={data} close={close} />, {
    testId: 'auto-link-preview',
  })
  // Without a confirmed save the review keeps its orphans and rows.
  if (!isDone) return
  review.removeOrphans(linked.map(({ productId }) => productId))
  review.loseProducts(deleted)
  // If products were both linked and deleted, the message counts the linked ones: 3 and 2 are
  // reported as 3 linked.
  SnackbarHelper.showSuccess(linked.length > 0 ? t.linkedSome(linked.length) : t.deletedSome(deleted.length))
}

function Preview({ found, close }: { found: OrphanAutofix; close: (isDone?: true) => void }) {
  const t = useTexts(stockSetupTexts)
  const app = useApp()
  const { cancel } = useTexts(commonTexts)
  // The initializer function keeps one `SureSave` for as long as the sheet lives; a new one on
  // each render would forget a save under way.
  const [saving] = useState(() => new SureSave(app))
  const { linked, deleted, flagged } = found
  const link = async () => {
    // Linked and deleted products alike must have left the orphans for `areGone` to report the
    // work as done. The flagged ones stay out of the list, since this step doesn't settle them.
    const ids = [...linked.map(({ productId }) => productId), ...deleted]
    const end = await saving.save(
      () => autofixOrphans(app, false),
      () => areGone(app, ids),
    )
    // With a different end the sheet stays open, and the same button can be used again.
    if (end === 'saved') close(true)
  }
  // When there is nothing to link, the button's label speaks of deleting, so that nobody agrees to
  // a deletion under the name of a link.
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.autoLinkPreview} />
      {linked.length > 0 && <b className={styles.good}>{t.willBeLinked(linked.length)}</b>}
      {linked.slice(0, SHOWN).map(({ productId, originalName, masterName, score }) => (
        <p key={productId} className={styles.use}>
          <span>
            {originalName} → {masterName}
          </span>
          <Tag tone="good" label={`${Math.round(Math.min(100, Math.max(0, score)))}%`} />
        </p>
      ))}
      {linked.length > SHOWN && <p>{t.moreRows(linked.length - SHOWN)}</p>}
      {deleted.length > 0 && <b className={styles.bad}>{t.willBeDeleted(deleted.length)}</b>}
      {flagged.length > 0 && <p className={styles.warn}>{t.needReview(flagged.length)}</p>}
      <SureButton
        of={saving}
        label={linked.length > 0 ? t.linkSome(linked.length) : t.deleteSome(deleted.length)}
        icon={<CheckIcon width={20} />}
        failed={t.autoLinkFailed}
        testId="auto-link-yes"
        onSave={link}
      />
      <CustomButton kind="outlined" label={cancel} testId="auto-link-no" onTap={close} />
    </div>
  )
}
