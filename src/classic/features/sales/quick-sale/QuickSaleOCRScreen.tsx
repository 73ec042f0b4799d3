import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { useAskWhetherAnother } from '#kit/another/useAskWhetherAnother.ts'
import { Button, PrimaryButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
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
import { IconBox } from '#kit/layout/IconBox.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import { OCRItemReviewCard } from './OCRItemReviewCard.tsx'
import styles from './quickSale.module.css'
import { ReceiptPreviewWidget } from './ReceiptPreviewWidget.tsx'
import { asException, ReceiptState } from './ReceiptState.ts'

const HELP = `1. Take a clear photo of your purchase receipt

2. Our AI will automatically extract product information

3. Review and confirm the extracted items

4. Make corrections if needed

5. Create sale with a single tap

Tips:
• Ensure good lighting for better accuracy
• Keep receipt flat and avoid shadows
• Include all items in the frame`

type Props = ScreenProps<{ shopId: string }, JsonObject>

export default observer(function QuickSaleOCRScreen({ shopId, close }: Props) {
  const app = useApp()
  const [state] = useState(() => new ReceiptState(app, shopId))
  useEffect(() => state.start(), [state])
  const { photo, progress, items } = state
  const isReview = !progress && items.length > 0
  const help = (
    <IconButton
      label="How Quick Sale Works"
      icon={<HelpIcon width={24} height={24} aria-hidden="true" />}
      testId="receipt-help"
      onTap={() => tell('How Quick Sale Works', HELP, { button: 'Got it' })}
    />
  )
  return (
    <Page
      look="older"
      top={<CustomAppBar title="Quick Sale" actions={help} backTestId="receipt-back" onBack={() => close()} />}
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
        <Start onPick={state.pick} />
      )}
    </Page>
  )
})

const SOURCES = [
  { from: 'camera', title: 'Take Photo', text: 'Use camera to capture receipt', Icon: CameraIcon },
  { from: 'gallery', title: 'Choose from Gallery', text: 'Select existing receipt image', Icon: GalleryIcon },
] as const

const Start = ({ onPick }: { onPick: (from: 'camera' | 'gallery') => unknown }) => (
  <div className={styles.start}>
    <span className={styles.badge}>
      <LongReceiptIcon width={48} height={48} aria-hidden="true" />
    </span>
    <h2>Scan Receipt for Quick Sale</h2>
    <p className={styles.soft}>{'Take a photo of your purchase receipt\nto automatically fill product details'}</p>
    {SOURCES.map(({ from, title, text, Icon }) => (
      <Card key={from} pad={14} testId={`receipt-${from}`} onTap={() => onPick(from)}>
        <Row inCard chevron lead={<IconBox icon={<Icon aria-hidden="true" />} />} title={title} sub={text} />
      </Card>
    ))}
    <section className={styles.tips}>
      <h3>Tips for Best Results</h3>
      <p>{'• Ensure good lighting\n• Keep receipt flat and straight'}</p>
      <p>{'• Include all product items in frame\n• Avoid shadows and reflections'}</p>
    </section>
  </div>
)

const PreviewFoot = ({ onRetake, onProcess }: { onRetake: () => unknown; onProcess: () => unknown }) => (
  <PageFoot>
    <div className={styles.buttons}>
      <PrimaryButton label="Retake" accent="var(--ink-soft)" testId="receipt-retake" onTap={onRetake} />
      <PrimaryButton
        icon={<SparkleIcon aria-hidden="true" />}
        label="Process Receipt"
        testId="receipt-process"
        onTap={onProcess}
      />
    </div>
  </PageFoot>
)

interface ProcessingProps {
  status: string
  detail: string
  done: number
  onCancel: () => unknown
}

const Processing = ({ status, detail, done, onCancel }: ProcessingProps) => (
  <div className={styles.processing} data-testid="receipt-processing">
    <span className={styles.badge}>
      <ScanIcon width={48} height={48} aria-hidden="true" />
      <i className={styles.scan} />
    </span>
    <h2 role="status">{status || 'Processing...'}</h2>
    {detail && <p className={styles.soft}>{detail}</p>}
    <div className={styles.track}>
      <ProgressBar done={done} total={1} height={8} color="var(--ink-soft)" label="Processing..." />
    </div>
    <p className={styles.soft}>{Math.trunc(done * 100)}%</p>
    <Button look="older" kind="text" label="Cancel" testId="receipt-cancel" onTap={onCancel} />
  </div>
)

const editItem = () =>
  showSheet(
    (close) => (
      <div className={styles.edit}>
        <SheetHead title="Edit Item" />
        <p>Edit functionality coming soon...</p>
        <PrimaryButton label="Save" onTap={() => close()} />
      </div>
    ),
    { look: 'older' },
  )

const Review = observer(function Review({ state }: { state: ReceiptState }) {
  const { items, saving } = state
  return (
    <div className={styles.review}>
      <header>
        <CheckCircleIcon width={24} height={24} color="var(--green-live)" aria-hidden="true" />
        <div className={styles.words}>
          <h2>Extraction Complete</h2>
          <p className={styles.soft} data-testid="receipt-count">
            {items.length} items found
          </p>
        </div>
        <Button
          look="older"
          kind="text"
          label="Scan Another"
          testId="receipt-another"
          // It may be the same receipt.
          onTap={saving.locked ? undefined : state.reset}
        />
      </header>
      <SureFields of={saving}>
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
  const { items, saving } = state
  useAskWhetherAnother(saving, close)
  const matched = items.filter(({ matchedProductId }) => matchedProductId !== undefined).length
  const create = async () => {
    const sale = await state.createSale()
    if (sale) close(sale)
  }
  return (
    <PageFoot>
      <p className={styles.counts}>
        <Count n={matched} label="Matched" tone="green" />
        <Count n={items.length - matched} label="Unmatched" tone="amber" />
        <Count n={items.length} label="Total" tone="accent" />
      </p>
      <div className={styles.buttons}>
        <PrimaryButton
          label="Cancel"
          accent="var(--ink-soft)"
          testId="receipt-leave"
          onTap={saving.state === 'saving' ? undefined : () => close()}
        />
        <SureButton
          look="older"
          of={saving}
          icon={<SaleIcon aria-hidden="true" />}
          label="Create Sale"
          refused={({ message }) => `Failed to create sale: ${asException(message)}`}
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
