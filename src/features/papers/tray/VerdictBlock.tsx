/*
 * Draws one status block for a page in the tray, from the flags that `tray.state.stateOf(page)`
 * gives and from `page` itself. Several flags can be true at once, so the order of the branches is
 * the priority: the first that matches decides what the user sees. The wording comes from `words`
 * and the sale sheet texts. Taps go back to `tray.worker.retry` or `tray.state.sendAnyway`, and
 * since the pieces are observers, a change in the observables they read draws them again.
 */
import { observer } from 'mobx-react-lite'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { CheckCircleIcon, ClockIcon, ErrorMarkIcon, RefreshIcon, ShieldIcon, WarningIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { Panna } from './Panna.ts'
import { useTray } from './useTray.ts'
import styles from './VerdictBlock.module.css'

export const VerdictBlock = observer(function VerdictBlock({ page }: { page: Panna }) {
  const { tray, words } = useTray()
  const { checking } = useTexts(saleSheetTexts)
  const state = tray.state.stateOf(page)
  if (state.isNormalPhoto) return null
  // A page can lack its phone result while the server is already checking it. The second condition
  // lets such a page through to the server's spinner below, instead of showing it as waiting.
  if (state.awaitingPhoneCheck && !page.serverChecking) {
    const isActive = tray.state.checking.has(page)
    return (
      <p className={styles.line} data-testid="tray-haalat-dhoosar">
        {isActive ? <Ring size={16} /> : <ClockIcon />}
        <span data-testid={isActive ? 'tray-check-active' : 'tray-check-waiting'}>
          {isActive ? checking : words.text('tray.waiting_check')}
        </span>
      </p>
    )
  }
  // Stands before every verdict, so a page that is asked about again shows the spinner and not its
  // earlier answer.
  if (page.serverChecking) {
    return (
      <p className={styles.line} data-testid="tray-haalat-server">
        <Ring size={16} />
        {words.text('precheck.sending')}
      </p>
    )
  }
  if (state.goesToReview) {
    return (
      <p className={styles.line} data-testid="tray-haalat-review">
        <ShieldIcon />
        {words.text('tray.review_financial_hold')}
      </p>
    )
  }
  // Must come before `held`: a blurred page without a server answer is both incomplete and held,
  // and here it gets the retry button instead of the list of reasons.
  if (state.checkIncomplete || state.softHold) return <Unchecked page={page} isSoft={state.softHold} />
  // Either false or the text itself. An empty text also counts as nothing to show, and the page
  // goes on to the branches below.
  const attention = state.needsAttention && words.attention(page)
  if (attention) {
    return (
      <p className={styles.attention} data-testid="tray-haalat-dhyaan">
        <WarningIcon />
        <span data-testid="tray-haalat-dhyaan-likha">{attention}</span>
      </p>
    )
  }
  // `held` stays true after the user has chosen to send anyway, so `Held` draws the page both
  // before and after that tap.
  if (state.held) return <Held page={page} />
  return (
    <p className={styles.good} data-testid="tray-haalat-hari">
      <CheckCircleIcon />
      <span data-testid="tray-haalat-hari-likha">{words.green(page)}</span>
    </p>
  )
})

const Unchecked = observer(function Unchecked({ page, isSoft }: { page: Panna; isSoft: boolean }) {
  const { tray, words } = useTray()
  return (
    <div data-testid={isSoft ? 'tray-haalat-bina-jaanch' : 'tray-haalat-anjaan'}>
      <p className={styles.unchecked} data-testid="tray-check-detail-scroll">
        {words.unchecked(page)}
      </p>
      <Button
        kind="outlined"
        icon={<RefreshIcon />}
        label={words.text('tray.retry_check')}
        testId="tray-phir-jaanch"
        onTap={() => tray.worker.retry(page)}
      />
    </div>
  )
})

/**
 * The reasons stay in view in both states. Before the choice the button appears only if
 * `mayGoAnyway` allows it; afterwards a sentence takes its place.
 */
const Held = observer(function Held({ page }: { page: Panna }) {
  const { tray, words } = useTray()
  const { willBeSentAnyway } = useTexts(saleSheetTexts)
  return (
    <div className={styles.held} data-testid={page.sendAnyway ? 'tray-haalat-phir-bhi' : 'tray-haalat-laal'}>
      <ul data-testid="tray-line-scroll">
        {words.reasons(page).map((reason, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they only change all together
          <li key={index} data-testid={index ? `tray-line-${index}` : 'tray-line'}>
            <ErrorMarkIcon />
            {reason}
          </li>
        ))}
      </ul>
      {page.sendAnyway && <p>{willBeSentAnyway}</p>}
      {!page.sendAnyway && tray.state.mayGoAnyway(page) && (
        <Button
          kind="text"
          danger
          label={words.sendAnyway()}
          testId="tray-phir-bhi"
          onTap={() => tray.state.sendAnyway(page)}
        />
      )}
    </div>
  )
})
