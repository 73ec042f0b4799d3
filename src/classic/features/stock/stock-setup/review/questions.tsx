import { countOf } from '#classic/core/text/countOf.ts'
import { CameraIcon, WarningIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ReviewState } from './ReviewState.ts'
import styles from './review.module.css'

const EXAMPLES = 3

/** New goods that nobody can name: the server won't take them. */
export function askAboutNameless({ nameless, sentCount }: ReviewState): Promise<boolean | undefined> {
  const left = nameless.length
  const saved = sentCount - left
  const examples = nameless.slice(0, EXAMPLES).flatMap(({ item }) => item.brandName.trim() || [])
  const such = examples.length > 0 ? ` (e.g. ${examples.join(', ')}${left >= EXAMPLES ? '…' : ''})` : ''
  return confirm({
    as: 'sheet',
    title: "Some items won't be saved",
    icon: <WarningIcon width={28} height={28} />,
    text: (
      <>
        <p>About to save {countOf(saved, 'item')}.</p>
        <p className={styles.warn}>{countOf(left, 'item')} will NOT be saved:</p>
        <p>
          • {left} need a master brand{such}
        </p>
      </>
    ),
    no: 'Back to fix',
    yes: `Save ${saved} anyway`,
    yesTestId: 'ai-stock-nameless-yes',
  })
}

/** `missing` of them have no photo of one side. */
export const askAboutPhotos = (missing: number, total: number): Promise<boolean | undefined> =>
  confirm({
    title: `${missing} of ${total} missing photos`,
    icon: <CameraIcon width={28} height={28} />,
    text: (
      <>
        <p>
          About to save {countOf(total, 'product')} — {missing} still need Front + Back photos. You can submit now and
          add the photos later from the inventory page for each product.
        </p>
        <p>Submit anyway?</p>
      </>
    ),
    no: 'Take photos first',
    yes: 'Submit anyway',
    yesTestId: 'ai-stock-photos-yes',
  })

export const askToOverwrite = (no: string): Promise<boolean | undefined> =>
  confirm({
    title: 'Overwrite Existing Stock?',
    text: 'Some products already have stock. Setting opening stock will REPLACE their current values.',
    danger: true,
    no,
    yes: 'Overwrite',
    yesTestId: 'ai-stock-overwrite-yes',
  })

interface NotSaved {
  readonly applied: number
  readonly received: number
  readonly message: string
  readonly errors: readonly string[]
}

/** true: he tries again. */
export const tellNotSaved = ({ applied, received, message, errors }: NotSaved): Promise<boolean | undefined> =>
  confirm({
    title: 'Stock setup NOT saved',
    text: (
      <div data-testid="ai-stock-not-saved">
        {received > 0 && (
          <p>
            Saved {applied} of {received}. Nothing was committed to the server — your review is still here, untouched.
            Nothing was lost.
          </p>
        )}
        <p>{message}</p>
        {errors.slice(0, EXAMPLES).map((error) => (
          <p key={error}>{error}</p>
        ))}
      </div>
    ),
    no: 'Close',
    yes: 'Try again',
    mustAnswer: true,
    yesTestId: 'ai-stock-try-again',
    noTestId: 'ai-stock-not-saved-close',
  })
