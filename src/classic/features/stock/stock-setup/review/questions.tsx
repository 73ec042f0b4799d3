/*
 * Asks the yes-or-no questions that come up around saving a stock setup: goods without a name,
 * missing photos, overwriting, and a save that failed. The functions take their wording from
 * Bhasha, hand it to confirm and return its promise untouched, so nothing is saved or changed here
 * and the caller acts on the answer. That answer may be undefined as well as false, so only true
 * means yes.
 */
import type { App } from '#core/App.ts'
import { CameraIcon, WarningIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { stockSetupTexts } from '../texts/index.ts'
import type { ReviewState } from './ReviewState.ts'
import styles from './review.module.css'

/**
 * Caps both the names in the question about nameless goods and the errors under a failed save.
 */
const EXAMPLES = 3

/** New goods that nobody can name: the server won't take them. */
export function askAboutNameless(app: App, { nameless, sentCount }: ReviewState): Promise<boolean | undefined> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  const left = nameless.length
  // The nameless goods are part of sentCount: with 3 to send and 1 of them nameless, 2 will be
  // saved.
  const saved = sentCount - left
  // A blank name becomes an empty list, which flatMap drops, so no empty item gets between the
  // commas. With no names left the whole "such as" part goes.
  const examples = nameless.slice(0, EXAMPLES).flatMap(({ item }) => item.brandName.trim() || [])
  const such = examples.length > 0 ? ` ${t.suchAs(examples.join(', ') + (left >= EXAMPLES ? '…' : ''))}` : ''
  return confirm({
    as: 'sheet',
    title: t.someNotSaved,
    icon: <WarningIcon width={28} />,
    text: (
      <>
        <p>{t.aboutToSave(saved)}</p>
        <p className={styles.warn}>{t.willNotBeSaved(left)}</p>
        <p>{`• ${t.needBrand(left)}${such}`}</p>
      </>
    ),
    no: t.backToFix,
    yes: t.saveAnyway(saved),
    yesTestId: 'ai-stock-nameless-yes',
  })
}

/** `missing` of them have no photo of one side. */
export const askAboutPhotos = (app: App, missing: number, total: number): Promise<boolean | undefined> => {
  const t = app.get(Bhasha).of(stockSetupTexts)
  return confirm({
    title: t.photosMissing(missing, total),
    icon: <CameraIcon width={28} />,
    text: (
      <>
        <p>{t.photosMissingText(missing, total)}</p>
        <p>{t.askSubmit}</p>
      </>
    ),
    no: t.photosFirst,
    yes: t.submitAnyway,
    yesTestId: 'ai-stock-photos-yes',
  })
}

/**
 * The caller words the refusal, because what happens instead of overwriting depends on where it
 * asks.
 */
export const askToOverwrite = (app: App, no: string): Promise<boolean | undefined> => {
  const t = app.get(Bhasha).of(stockSetupTexts)
  return confirm({
    title: t.askOverwrite,
    text: t.overwriteExplained,
    danger: true,
    no,
    yes: t.overwrite,
    yesTestId: 'ai-stock-overwrite-yes',
  })
}

interface NotSaved {
  readonly applied: number
  readonly received: number
  readonly message: string
  readonly errors: readonly string[]
}

/** true: he tries again. */
export const tellNotSaved = (
  app: App,
  { applied, received, message, errors }: NotSaved,
): Promise<boolean | undefined> => {
  const t = app.get(Bhasha).of(stockSetupTexts)
  const common = app.get(Bhasha).of(commonTexts)
  // With nothing received the line with the counts is left out, and the message stands alone.
  return confirm({
    title: t.setupNotSaved,
    text: (
      <div data-testid="ai-stock-not-saved">
        {received > 0 && <p>{t.nothingLost(applied, received)}</p>}
        <p>{message}</p>
        {errors.slice(0, EXAMPLES).map((error) => (
          <p key={error}>{error}</p>
        ))}
      </div>
    ),
    no: common.close,
    yes: app.get(Bhasha).of(workTexts).pleaseTryAgain,
    mustAnswer: true,
    yesTestId: 'ai-stock-try-again',
    noTestId: 'ai-stock-not-saved-close',
  })
}
