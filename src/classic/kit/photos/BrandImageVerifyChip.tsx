import type { ReactNode } from 'react'
import { formatExactRupees } from '#core/money/rupees.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  CameraIcon,
  CheckCircleIcon,
  FlipCameraIcon,
  ImageIcon,
  MoreIcon,
  RefreshIcon,
  SwapIcon,
  UndoIcon,
  ZoomInIcon,
} from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { type Choice, choose } from '#kit/stack/choose.tsx'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './BrandImageVerifyChip.module.css'

export type BrandPhotoFace = 'front' | 'back'

interface Props {
  face: BrandPhotoFace
  /** A photo of this side has shown which product it is. */
  verified: boolean
  busy: boolean
  photoUrl?: string | undefined
  /** What was read on the back; 0 when nothing was. */
  mrp: number
  /** The photo has shown another product than the row had. */
  switched: boolean
  onCapture: () => void
  /** Brings the former product back. */
  onUndo?: (() => void) | undefined
  onView?: (() => void) | undefined
  testId?: string
}

/** How far the photo of one side of a bottle's label is. */
export function BrandImageVerifyChip(props: Props) {
  const { face, verified, busy, testId, onCapture } = props
  const t = useTexts(stockTexts)
  if (busy) {
    return (
      <span className={styles.chip} data-state="busy" role="status" data-testid={testId}>
        <Ring size={16} />
        <span className={styles.label}>{t.readingLabel}</span>
      </span>
    )
  }
  if (verified) return <VerifiedChip {...props} />
  const Icon = face === 'front' ? CameraIcon : FlipCameraIcon
  return (
    <Tap className={styles.chip} data-state="missing" data-reach testId={testId} onTap={onCapture}>
      <Icon width={13} />
      <span className={styles.label}>{t[face]}</span>
    </Tap>
  )
}

function VerifiedChip({ face, photoUrl, mrp, switched, testId, onCapture, onUndo, onView }: Props) {
  const t = useTexts(stockTexts)
  const photo = useTexts(photoTexts)
  const hold = useLongPress(onCapture)
  const Icon = switched ? SwapIcon : CheckCircleIcon
  const isPriced = face === 'back' && mrp > 0
  const label = isPriced ? t.backWithMrp(formatExactRupees(mrp)) : switched ? t.labelCorrected(t[face]) : t[face]
  const ask = async () => {
    const isFront = face === 'front'
    const entry = (value: (() => void) | undefined, icon: ReactNode, title: string, sub: string) =>
      value ? [{ value, icon, label: title, sub } satisfies Choice<() => void>] : []
    const act = await choose({
      as: 'sheet',
      title: isFront ? t.frontPhoto : t.backPhoto,
      options: [
        ...entry(photoUrl ? onView : undefined, <ZoomInIcon />, t.viewPhoto, t.openFullSize),
        ...entry(onCapture, <RefreshIcon />, photo.retakePhoto, isFront ? t.replaceFront : t.replaceBack),
        ...entry(onUndo, <UndoIcon />, t.revertCorrection, t.restoreReadText),
      ],
    })
    act?.()
  }
  return (
    <Tap
      {...hold}
      className={styles.chip}
      data-state={switched ? 'switched' : 'verified'}
      data-reach
      testId={testId}
      onTap={ask}
    >
      <Icon width={12} />
      <span className={styles.label}>{label}</span>
      {photoUrl && (
        <span className={styles.preview}>
          <AuthNetworkImage
            url={photoUrl}
            width={18}
            height={18}
            fit="cover"
            decodeWidth={54}
            placeholder={<span />}
            error={<ImageIcon width={14} />}
          />
        </span>
      )}
      <MoreIcon className={styles.more} width={13} />
    </Tap>
  )
}
