/*
 * Shows one read sale through its three steps and closes with true once the sale is booked. A
 * single ResultState, built from the SaleWork handed in, holds the step, the edits and the
 * payment; the observer parts read from it and call back into it, so they pass nothing to each
 * other. The foot moves forward with next() and, on the last step, with submit(): both answer a
 * text that is in the way, or undefined. Whether the sale was booked is told only by the saving
 * state of the entry.
 */
import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { correctedRow } from '#data/sales/smart-sale/soldRows.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { SureDoubt } from '#kit/forms/SureDoubt.tsx'
import { useWritten } from '#kit/forms/SureForm.tsx'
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
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { useStill } from '#kit/touch/useStill.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { smartSaleImageReviewScreen } from '../pageScreens.ts'
import { smartSaleTexts } from '../texts/index.ts'
import { askDoubt } from './askDoubt.tsx'
import { ConfirmStep } from './confirm/ConfirmStep.tsx'
import { PaymentStep } from './payment/PaymentStep.tsx'
import { CONFIRM, ITEMS, PAYMENT, ResultState } from './ResultState.ts'
import styles from './result.module.css'
import { ItemsStep } from './rows/ItemsStep.tsx'
import { submitQuestions } from './submitQuestions.tsx'
import { saleResultTexts } from './texts/index.ts'

/**
 * Picked by step, like the arrays of titles and labels below: their order has to follow ITEMS 0,
 * PAYMENT 1, CONFIRM 2.
 */
const ICONS = [PaperSearchedIcon, CardIcon, CheckedSealIcon]

/** Checks what was read from the register, says how it was paid, and books the day's sale. Ends with true when it is booked. */
export default observer(function SmartSaleResultPage({ work, close }: ScreenProps<{ work: SaleWork }, boolean>) {
  const app = useApp()
  const t = useTexts(saleResultTexts)
  const { stepPayment } = useTexts(smartSaleTexts)
  // Made once per mount: without a key in the draft the constructor draws a random one, so a state
  // made anew on each render would lose both the edits and the key that ties repeated tries
  // together. The work must already have its result, because the constructor reads its rows at
  // once.
  const [state] = useState(() => new ResultState(app, work, work.result!))
  // start() gives back the disposer of its reaction, which the effect runs as cleanup: changes
  // reach the draft only while the page is mounted.
  useEffect(() => state.start(), [state])
  // Effects can run twice for one mount, as in React's strict mode, and the doubts would then be
  // asked twice at the same time. A ref outlasts that and causes no render.
  const asked = useRef(false)
  useEffect(() => {
    if (asked.current) return
    asked.current = true
    void state.askDoubts((...doubt) => askDoubt(state, ...doubt))
  }, [state])
  const { saving } = state.entry
  useBusy(saving.state === 'saving')
  useWritten(saving, () => close(true))
  // Thrown away while nobody knew whether it has arrived: the next sale of the day begins.
  useEffect(
    () =>
      when(
        () => work.hasEnded && saving.state === 'idle',
        () => close(true),
      ),
    [work, saving, close],
  )
  // Closes without a value, so the opener doesn't take it for a booking. The flush is started but
  // not awaited, and the empty catch keeps its failure from becoming an unhandled rejection.
  const leave = () => {
    work.flush().catch(() => {})
    close()
  }
  // Going back this way leaves the whole page from whichever step; only the button in the foot
  // goes back a single step.
  useBack(leave)
  const { step } = state
  // "Submit Sale" comes to stand where "Review & Submit" was: a second tap would book what nobody has looked at.
  const isStill = useStill([String(step)])
  // The key mounts the page anew on each step, so local state inside a step is lost. What has to
  // outlast it belongs in ResultState, as the half-typed expense does.
  return (
    <Page
      // Each step begins at its top.
      key={step}
      work={work.entered}
      ownScroll={step === ITEMS}
      pad="12px 16px 24px"
      top={
        <>
          <CustomAppBar
            title={[t.reviewItems, stepPayment, t.confirmSale][step]}
            onBack={leave}
            actions={<Actions state={state} work={work} />}
          />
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
  // A disabled fieldset turns off the native form controls inside it. The foot stands outside, so
  // sending again stays possible while the rows are locked.
  return (
    <fieldset className={styles.lock} disabled={by.isLocked}>
      {children}
    </fieldset>
  )
})

const Actions = observer(function Actions({ state, work }: { state: ResultState; work: SaleWork }) {
  const { reviewOnImage } = useTexts(smartSaleTexts)
  const { date } = useDates()
  const { result, reviewed } = state
  const { extractedItems, imageUrls } = result
  const { pages, shop, day } = work
  // Built at the tap, so the rows carry the edits made until then. It maps all the rows, also
  // those that the size hides, to keep their places. The addresses are left out when photos are at
  // hand.
  const review = () =>
    open(smartSaleImageReviewScreen, {
      pageBytes: pages,
      imageUrls: pages.length > 0 ? [] : imageUrls,
      rows: extractedItems.map((_row, at) => correctedRow(reviewed, at)),
      shopName: shop.name,
      dateText: date(day, 'dd MMM yyyy'),
    })
  return (
    (pages.length > 0 || imageUrls.length > 0) && (
      <IconButton label={reviewOnImage} icon={<ImageIcon width={24} />} testId="sale-review-image" onTap={review} />
    )
  )
})

/** Where one is, and the sum that is at stake. */
const StepHead = observer(function StepHead({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { stepItems, stepPayment, stepReview, finalReview } = useTexts(smartSaleTexts)
  const { step, shop, sold, total, size } = state
  const Icon = ICONS[step]!
  const read = state.result.detectedSize
  // On the first step it also takes a changed quantity, say 5 read and 7 now; otherwise the tag
  // would show before anything was edited.
  const isKept = state.isKept && (step > ITEMS || state.hasChangedQuantity)
  const below = [
    t.itemsAndTotal(sold.length, formatExactRupees(total)),
    t.totalOf(formatExactRupees(total)),
    t.confirmAndSubmit,
  ][step]
  // On step 1 the first item gets a tick, the second is current with a 2, the third shows a 3. The
  // undefined removes the attribute, whereas false would be written out as "false" and still match
  // a selector for its presence.
  return (
    <div className={styles.head}>
      <ol className={styles.steps}>
        {[stepItems, stepPayment, stepReview].map((name, at) => (
          <li key={name} data-done={at < step || undefined} aria-current={at === step ? 'step' : undefined}>
            <span>{at < step ? <CheckIcon width={16} /> : at + 1}</span>
            {name}
          </li>
        ))}
      </ol>
      <div className={styles.about}>
        <Icon width={22} />
        <b>{[t.reviewItems, t.paymentBreakdown, finalReview][step]}</b>
        <span className={styles.kept} data-on={isKept || undefined}>
          <Tag tone="good" label={t.autoSaved} icon={<CheckIcon />} testId="sale-kept" />
        </span>
      </div>
      <div className={styles.about}>
        <span className={styles.shop} data-testid="sale-head">
          {shop.name} • {below}
        </span>
        {read ? <Tag tone="good" label={read} icon={<SparkleIcon />} /> : size && <Tag label={size} />}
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
  const t = useTexts(saleResultTexts)
  const common = useTexts(commonTexts)
  const { haptics } = app.platform
  // The step of this render: after next() goOn still sees the old one, so moving from PAYMENT to
  // CONFIRM counts as below CONFIRM and is felt.
  const { step, entry } = state
  const { saving } = entry
  // The first half covers the time before the entry saves, while stock is fetched and questions
  // are open.
  const isSending = state.isSubmitting || saving.state === 'saving'
  const goOn = async () => {
    const said = step === CONFIRM ? await state.submit(submitQuestions(app)) : state.next()
    if (said) SnackbarHelper.showError(said)
    // No text doesn't mean booked: submit() also answers undefined after a warning or a declined
    // question.
    if (saving.state === 'saved') {
      SnackbarHelper.showSuccess(t.saleSubmitted)
      onBooked()
    } else if (!said && step < CONFIRM) haptics.medium()
  }
  // With an unknown outcome both buttons give way to SureDoubt, whose onSave is the same goOn; a
  // locked sale is then sent without new questions. While sending, Back has no handler, so the
  // step can't be changed under a running submit.
  return (
    <PageFoot>
      <SureDoubt of={saving} look="older" onSave={goOn} />
      {saving.state !== 'unknown' && (
        <div className={styles.foot}>
          {step === ITEMS ? (
            <CustomButton kind="outlined" label={common.close} testId="sale-close" onTap={onLeave} />
          ) : (
            <CustomButton
              kind="outlined"
              label={common.back}
              icon={<BackIcon />}
              testId="sale-back"
              onTap={isSending ? undefined : state.back}
            />
          )}
          <CustomButton
            label={isSending ? t.submitting : [t.toPayment, t.toReview, t.submitSale][step]!}
            icon={step === CONFIRM ? <CheckIcon /> : <NextIcon />}
            isIconLast
            accent={step === CONFIRM ? 'var(--green-deep)' : undefined}
            busy={isSending}
            testId="sale-next"
            onTap={isStill ? goOn : undefined}
          />
        </div>
      )}
    </PageFoot>
  )
})
