/*
 * Leads from a photo of a receipt to a created sale on one page whose content changes with the
 * state: choosing a source, looking at the photo, waiting for the reading, then deciding on the
 * lines. The parts of the page share one state object, which they read and whose methods their
 * buttons call. Progress wins over lines, and lines win over the photo. The screen closes with the
 * sale as its result once there is one, and with nothing when it is cancelled.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { CustomButton, PrimaryButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { LastEntry, SureFields } from '#kit/forms/SureForm.tsx'
import {
  CameraIcon,
  CheckCircleIcon,
  GalleryIcon,
  HelpIcon,
  LongReceiptIcon,
  SaleIcon,
  ScanIcon,
  SparkleIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { OCRItemReviewCard } from './OCRItemReviewCard.tsx'
import styles from './quickSale.module.css'
import { ReceiptPreviewWidget } from './ReceiptPreviewWidget.tsx'
import { ReceiptState } from './ReceiptState.ts'
import { quickSaleTexts } from './texts/index.ts'

type Props = ScreenProps<{ shopId: string }, JsonObject>

export default observer(function QuickSaleOCRScreen({ shopId, close }: Props) {
  const app = useApp()
  // Made once per mounted screen by the lazy initializer; another shopId in a later render would
  // not make a new one.
  const [state] = useState(() => new ReceiptState(app, shopId))
  // start returns the function that marks the screen as left and lets the phone sleep again, and
  // React calls it on unmount. Without it a reading would go on for a screen that is gone.
  useEffect(() => state.start(), [state])
  const t = useTexts(quickSaleTexts)
  const { photo, progress, items } = state
  // A reading that finds no lines ends with an empty list and the photo still there, so the
  // preview comes back instead of an empty review.
  const isReview = !progress && items.length > 0
  const help = (
    <IconButton
      label={t.howItWorks}
      icon={<HelpIcon width={24} />}
      testId="receipt-help"
      onTap={() => tell(t.howItWorks, t.help, { button: t.gotIt })}
    />
  )
  // reset, process, cancel and pick are passed on bare, without an arrow function, and use this
  // inside, so they have to be bound to their instance.
  return (
    <Page
      work={state.entry.work}
      title={t.quickSale}
      actions={help}
      backTestId="receipt-back"
      onBack={close}
      bottom={
        isReview ? (
          <ReviewFoot state={state} close={close} />
        ) : (
          !progress && photo && <PreviewFoot onRetake={state.reset} onProcess={state.process} />
        )
      }
      ownScroll={!progress && !isReview && photo !== undefined}
      testId="quick-sale"
    >
      {progress ? (
        <Processing {...progress} onCancel={state.cancel} />
      ) : isReview ? (
        <Review state={state} />
      ) : photo ? (
        <ReceiptPreviewWidget imageFile={photo} onClose={state.reset} />
      ) : (
        <Start entry={state.entry} onPick={state.pick} />
      )}
    </Page>
  )
})

interface StartProps {
  entry: ReceiptState['entry']
  onPick: (from: 'camera' | 'gallery') => unknown
}

function Start({ entry, onPick }: StartProps) {
  const t = useTexts(quickSaleTexts)
  // as const keeps 'camera' and 'gallery' as literal types; as plain strings they would not fit
  // onPick.
  const sources = [
    { from: 'camera', title: t.takePhoto, text: t.takePhotoExplained, Icon: CameraIcon },
    { from: 'gallery', title: t.fromGallery, text: t.fromGalleryExplained, Icon: GalleryIcon },
  ] as const
  return (
    <div className={styles.start}>
      <LastEntry of={entry} />
      <span className={styles.badge}>
        <LongReceiptIcon width={48} />
      </span>
      <h2>{t.scanReceipt}</h2>
      <p className={styles.soft}>{t.scanExplained}</p>
      {sources.map(({ from, title, text, Icon }) => (
        <Card key={from} pad={14} testId={`receipt-${from}`} onTap={() => onPick(from)}>
          <Row inCard chevron lead={<IconBox icon={<Icon />} />} title={title} sub={text} />
        </Card>
      ))}
      <section className={styles.tips}>
        <h3>{t.tips}</h3>
        <p>{t.lightAndFlat}</p>
        <p>{t.wholeAndNoShadow}</p>
      </section>
    </div>
  )
}

function PreviewFoot({ onRetake, onProcess }: { onRetake: () => unknown; onProcess: () => unknown }) {
  const t = useTexts(quickSaleTexts)
  return (
    <PageFoot>
      <div className={styles.buttons}>
        <PrimaryButton label={t.retake} accent="var(--ink-soft)" testId="receipt-retake" onTap={onRetake} />
        <PrimaryButton icon={<SparkleIcon />} label={t.readReceipt} testId="receipt-process" onTap={onProcess} />
      </div>
    </PageFoot>
  )
}

interface ProcessingProps {
  status: string
  detail: string
  done: number
  onCancel: () => unknown
}

/**
 * done runs from 0 to 1, hence the total of 1 for the bar, and the percentage is cut, not rounded:
 * 0.4167 shows as 41%. An empty status falls back to the general text, an empty detail leaves its
 * paragraph out.
 */
function Processing({ status, detail, done, onCancel }: ProcessingProps) {
  const { processing } = useTexts(quickSaleTexts)
  const { cancel } = useTexts(commonTexts)
  return (
    <div className={styles.processing} data-testid="receipt-processing">
      <span className={styles.badge}>
        <ScanIcon width={48} />
        <i className={styles.scan} />
      </span>
      <h2 role="status">{status || processing}</h2>
      {detail && <p className={styles.soft}>{detail}</p>}
      <div className={styles.track}>
        <ProgressBar done={done} total={1} height={8} color="var(--ink-soft)" label={processing} />
      </div>
      <p className={styles.soft}>{Math.trunc(done * 100)}%</p>
      <CustomButton kind="text" label={cancel} testId="receipt-cancel" onTap={onCancel} />
    </div>
  )
}

function EditItem({ onClose }: { onClose: () => void }) {
  const t = useTexts(quickSaleTexts)
  const { save } = useTexts(olderTexts)
  return (
    <div className={shared.stack16}>
      <SheetHead title={t.editItem} />
      <p>{t.editLater}</p>
      <PrimaryButton label={save} onTap={onClose} />
    </div>
  )
}

const editItem = () => showSheet((close) => <EditItem onClose={() => close()} />)

/**
 * An observer of its own because it reads entry.saving, which the screen doesn't; otherwise the
 * button for another receipt would not follow the lock. The callbacks pass the very item object
 * that was drawn, since the state finds the line to replace by identity.
 */
const Review = observer(function Review({ state }: { state: ReceiptState }) {
  const t = useTexts(quickSaleTexts)
  const { items, entry } = state
  return (
    <div className={styles.review}>
      <header>
        <CheckCircleIcon width={24} color="var(--green-live)" />
        <div className={shared.words}>
          <h2>{t.readingDone}</h2>
          <p className={styles.soft} data-testid="receipt-count">
            {t.itemsFound(items.length)}
          </p>
        </div>
        <CustomButton
          kind="text"
          label={t.scanAnother}
          testId="receipt-another"
          // While a sale may still arrive, the next photo could be of the same receipt.
          onTap={entry.saving.locked ? undefined : state.reset}
        />
      </header>
      <SureFields of={entry}>
        <ul className={styles.items}>
          {items.map((item, at) => (
            <OCRItemReviewCard
              // biome-ignore lint/suspicious/noArrayIndexKey: no line moves, and a server may give two of them one id
              key={at}
              item={item}
              at={at}
              onConfirm={() => state.confirm(item)}
              onEdit={editItem}
              onReject={() => state.reject(item)}
            />
          ))}
        </ul>
      </SureFields>
    </div>
  )
})

const ReviewFoot = observer(function ReviewFoot({ state, close }: { state: ReceiptState; close: Props['close'] }) {
  const t = useTexts(quickSaleTexts)
  const { total } = useTexts(olderTexts)
  const { cancel } = useTexts(commonTexts)
  const { date } = useDates()
  const { items } = state
  const { saving } = state.entry
  /** So many lines may stay out. */
  const agreed = useRef(0)
  // Counts by product, whatever was decided on the line, so matched and unmatched add up to the
  // total: eight lines with one lacking a product give 7, 1 and 8.
  const matched = items.filter(({ matchedProductId }) => matchedProductId !== undefined).length
  const create = async () => {
    // While the entry is locked an earlier sale is still unsettled and its lines can't change, so
    // there is nothing to ask and the count is 0.
    const lost = saving.locked ? 0 : state.withoutProduct
    const question = { title: t.askWithoutProduct(lost), text: t.withoutProductExplained, yesTestId: 'receipt-go-on' }
    // Asked again only when more lines would be lost than were agreed to: after a yes to 1 and a
    // refused sale, a second try with 1 goes straight on, one with 2 asks. A no leaves the agreed
    // number as it was.
    if (lost > agreed.current && !(await confirm({ ...question, yes: t.createSale }))) return
    // Also lowers the number: once a try has gone ahead with 1, a later 2 is asked about even if 2
    // had been agreed before.
    agreed.current = lost
    const sale = await state.createSale()
    // undefined means that there is no sale yet, so the screen stays open with its lines for
    // another try.
    if (sale) close(sale)
  }
  return (
    <PageFoot>
      <b data-testid="receipt-day">{t.saleOf(date(state.day, 'dd MMM yyyy'))}</b>
      <p className={styles.counts}>
        <Count n={matched} label={t.matched} tone="green" />
        <Count n={items.length - matched} label={t.unmatched} tone="amber" />
        <Count n={items.length} label={total} tone="accent" />
      </p>
      <div className={styles.buttons}>
        <PrimaryButton
          label={cancel}
          accent="var(--ink-soft)"
          testId="receipt-leave"
          onTap={saving.state === 'saving' ? undefined : () => close()}
        />
        <SureButton
          of={saving}
          icon={<SaleIcon />}
          label={t.createSale}
          lead={t.saleNotCreated}
          testId="receipt-create"
          errorTestId="receipt-error"
          onSave={create}
        />
      </div>
    </PageFoot>
  )
})

const Count = ({ n, label, tone }: { n: number; label: string; tone: 'green' | 'amber' | 'accent' }) => (
  <span className={styles[tone]}>
    <b>{n}</b> {label}
  </span>
)
