/*
 * Shows the chosen photo with a rating and a short hint about zooming, before anything is
 * uploaded. The blob is lent an address while it is on screen, and the pages that display it wait
 * for that address. The rating is information only and blocks nothing.
 */
import { useEffect, useState } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CheckCircleIcon, CheckIcon, CloseIcon, ErrorMarkIcon, WarningIcon, ZoomInIcon } from '#kit/icons.ts'
import { photoKinds } from '#kit/photos/openPhotos.ts'
import { PhotoPages } from '#kit/photos/PhotoPages.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './quickSale.module.css'
import { quickSaleTexts } from './texts/index.ts'

const HINT_MS = 3000

/**
 * Searched from the top, so the limits have to rise, and the infinite one at the end guarantees a
 * hit. A limit itself belongs to the next row: 99,999 bytes is poor, 100,000 fair. The ratings
 * don't rise with the size: 1,000,000 is excellent, 3,000,000 good, 6,000,000 fair again.
 */
const QUALITIES = [
  { below: 100_000, label: 'poor', tone: 'red', Icon: ErrorMarkIcon },
  { below: 500_000, label: 'fair', tone: 'amber', Icon: WarningIcon },
  { below: 2_000_000, label: 'excellent', tone: 'green', Icon: CheckCircleIcon },
  { below: 5_000_000, label: 'good', tone: 'blue', Icon: CheckIcon },
  { below: Number.POSITIVE_INFINITY, label: 'fair', tone: 'amber', Icon: WarningIcon },
] as const

/** By the size of the file, and nothing else. */
export const qualityOf = (bytes: number) => QUALITIES.find(({ below }) => bytes < below)!

/** The photo of a receipt before it is sent, to look whether it can be read. It fills its place. */
export function ReceiptPreviewWidget({ imageFile, onClose }: { imageFile: Blob; onClose: () => void }) {
  const app = useApp()
  const t = useTexts(quickSaleTexts)
  const { close } = useTexts(commonTexts)
  const [address, setAddress] = useState<string>()
  const [isHinting, setHinting] = useState(true)
  // The address is undefined in the first render and set here. It is released when the blob
  // changes or the widget goes.
  useEffect(() => {
    const taken = app.get(PhotoAddresses).take(imageFile)
    setAddress(taken.address)
    return taken.release
  }, [app, imageFile])
  // Depends on the app alone, so another photo in the same widget does not bring the hint back.
  useEffect(() => app.platform.clock.after(HINT_MS, () => setHinting(false)), [app])
  const { label, tone, Icon } = qualityOf(imageFile.size)
  return (
    <div className={styles.preview}>
      {address && (
        <PhotoPages key={address} photos={[address]} at={0} {...photoKinds.receiptPreview} onClose={onClose} />
      )}
      <header className={styles.over}>
        <IconButton label={close} icon={<CloseIcon width={26} />} onTap={onClose} />
        <h2>{t.reviewReceipt}</h2>
        <span className={`${styles.quality} ${styles[tone]}`} data-testid="receipt-quality">
          <Icon width={16} />
          {t[label]}
        </span>
      </header>
      {isHinting && (
        <p className={styles.hint}>
          <ZoomInIcon width={20} />
          {t.pinchToZoom}
        </p>
      )}
    </div>
  )
}
