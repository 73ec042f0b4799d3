import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { SaleWork } from '#classic/data/sales/smart-sale/SaleWork.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { IsAnother } from '#core/pending/EqualEntry.ts'
import { formatDate } from '#core/time/dateText.ts'
import { askOnceWhetherAnother } from '#kit/another/askWhetherAnother.ts'
import { Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  BackIcon,
  CardIcon,
  CheckedSealIcon,
  CheckIcon,
  ImageIcon,
  NextIcon,
  PaperSearchedIcon,
  SparkleIcon,
} from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { useStill } from '#kit/touch/useStill.ts'
import { useApp } from '#l10n/useApp.ts'
import { smartSaleImageReviewScreen } from '../pageScreens.ts'
import { askDoubt } from './askDoubt.tsx'
import { ConfirmStep } from './confirm/ConfirmStep.tsx'
import { PaymentStep } from './payment/PaymentStep.tsx'
import { CONFIRM, ITEMS, PAYMENT, ResultState } from './ResultState.ts'
import styles from './result.module.css'
import { ItemsStep } from './rows/ItemsStep.tsx'
import { submitQuestions } from './submitQuestions.tsx'

const TITLES = ['Review Items', 'Payment', 'Confirm Sale']
const STEPS = ['Items', 'Payment', 'Review']
const HEADS = [
  ['Review Items', PaperSearchedIcon],
  ['Payment Breakdown', CardIcon],
  ['Final Review', CheckedSealIcon],
] as const
const NEXT = ['Continue to Payment', 'Review & Submit', 'Submit Sale']

/** Checks what was read from the register, says how it was paid, and books the day's sale. Ends with true when it is booked. */
export default observer(function SmartSaleResultPage({ work, close }: ScreenProps<{ work: SaleWork }, boolean>) {
  const app = useApp()
  const [state] = useState(() => new ResultState(app, work, work.result!))
  useEffect(() => state.start(), [state])
  const asked = useRef(false)
  useEffect(() => {
    if (asked.current) return
    asked.current = true
    void state.askDoubts(askDoubt)
  }, [state])
  useBusy(state.booking.state === 'sending')
  const leave = () => {
    work.flush().catch(() => {})
    close()
  }
  useBack(leave)
  const { step } = state
  // "Submit Sale" comes to stand where "Review & Submit" was: a second tap would book what nobody has looked at.
  const isStill = useStill([String(step)])
  return (
    <Page
      // Each step begins at its top.
      key={step}
      look="older"
      ownScroll={step === ITEMS}
      pad="12px 16px 24px"
      top={
        <>
          <CustomAppBar title={TITLES[step]} onBack={leave} actions={<Actions state={state} work={work} />} />
          <StepHead state={state} />
        </>
      }
      bottom={<Foot state={state} isStill={isStill} onLeave={leave} onBooked={() => close(true)} />}
      testId="sale-result"
    >
      <Locked by={state}>
        {step === ITEMS && <ItemsStep state={state} />}
        {step === PAYMENT && <PaymentStep state={state} />}
        {step === CONFIRM && <ConfirmStep state={state} />}
      </Locked>
    </Page>
  )
})

/** What was sent stays as it is until somebody knows what has become of it. */
const Locked = observer(function Locked({ by, children }: { by: ResultState; children: ReactNode }) {
  return (
    <fieldset className={styles.lock} disabled={by.booking.isLocked}>
      {children}
    </fieldset>
  )
})

const Actions = observer(function Actions({ state, work }: { state: ResultState; work: SaleWork }) {
  const { extractedItems, imageUrls } = state.result
  const { pages, shop, day } = work
  const review = () =>
    open(smartSaleImageReviewScreen, {
      pageBytes: pages,
      imageUrls: pages.length > 0 ? [] : imageUrls,
      rows: extractedItems,
      shopName: shop.name,
      dateText: formatDate(day, 'dd MMM yyyy'),
    })
  return (
    (pages.length > 0 || imageUrls.length > 0) && (
      <IconButton
        label="Review on image"
        icon={<ImageIcon width={24} height={24} aria-hidden="true" />}
        testId="sale-review-image"
        onTap={review}
      />
    )
  )
})

/** Where one is, and the sum that is at stake. */
const StepHead = observer(function StepHead({ state }: { state: ResultState }) {
  const { step, shop, sold, total, size } = state
  const [title, Icon] = HEADS[step]!
  const read = state.result.detectedSize
  const isKept = state.isKept && (step > ITEMS || state.hasChangedQuantity)
  const below = [
    `${sold.length} items • ${formatWholeRupees(total)}`,
    `Total: ${formatWholeRupees(total)}`,
    'Confirm and submit',
  ][step]
  return (
    <div className={styles.head}>
      <ol className={styles.steps}>
        {STEPS.map((name, at) => (
          <li key={name} data-done={at < step || undefined} aria-current={at === step ? 'step' : undefined}>
            <span>{at < step ? <CheckIcon width={16} height={16} aria-hidden="true" /> : at + 1}</span>
            {name}
          </li>
        ))}
      </ol>
      <div className={styles.about}>
        <Icon width={22} height={22} aria-hidden="true" />
        <b>{title}</b>
        <span className={styles.kept} data-on={isKept || undefined}>
          <Tag tone="good" label="Auto-saved" icon={<CheckIcon aria-hidden="true" />} testId="sale-kept" />
        </span>
      </div>
      <div className={styles.about}>
        <span data-testid="sale-head">
          {shop.name} • {below}
        </span>
        {read ? (
          <Tag tone="good" label={read} icon={<SparkleIcon aria-hidden="true" />} />
        ) : (
          size && <Tag label={size} />
        )}
      </div>
    </div>
  )
})

interface FootProps {
  state: ResultState
  isStill: boolean
  onLeave: () => void
  onBooked: () => void
}

const Foot = observer(function Foot({ state, isStill, onLeave, onBooked }: FootProps) {
  const app = useApp()
  const { haptics } = app.platform
  const { step, booking } = state
  const [ask] = useState(() => askOnceWhetherAnother(app))
  const isAnother: IsAnother = async (equal) => {
    const answer = await ask(equal)
    // Its draft stays.
    if (answer === false) onLeave()
    return answer
  }
  const isSending = booking.state === 'sending'
  const goOn = async () => {
    const said = step === CONFIRM ? await state.submit({ ...submitQuestions, isAnother }) : state.next()
    if (said) SnackbarHelper.showError(said)
    if (booking.state === 'booked') {
      SnackbarHelper.showSuccess('Sale submitted successfully!')
      onBooked()
    } else if (!said && step < CONFIRM) haptics.medium()
  }
  return (
    <PageFoot>
      <FormError
        isOpen
        text={
          booking.state === 'unknown'
            ? 'Not known yet whether this sale was saved. Tap "Submit Sale" to check: it is never booked twice.'
            : undefined
        }
        testId="sale-unknown"
      />
      <div className={styles.foot}>
        {step === ITEMS ? (
          <Button look="older" kind="outlined" label="Close" testId="sale-close" onTap={onLeave} />
        ) : (
          <Button
            look="older"
            kind="outlined"
            label="Back"
            icon={<BackIcon aria-hidden="true" />}
            testId="sale-back"
            onTap={isSending ? undefined : state.back}
          />
        )}
        <Button
          look="older"
          label={isSending ? 'Submitting…' : (NEXT[step] ?? 'Next')}
          icon={step === CONFIRM ? <CheckIcon aria-hidden="true" /> : <NextIcon aria-hidden="true" />}
          isIconLast
          accent={step === CONFIRM ? 'var(--green-deep)' : undefined}
          busy={isSending}
          testId="sale-next"
          onTap={isStill ? goOn : undefined}
        />
      </div>
    </PageFoot>
  )
})
