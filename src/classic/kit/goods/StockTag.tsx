import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, ErrorMarkIcon, WarningIcon } from '#kit/icons.ts'
import { fillOf } from '../theme/tones.ts'
import { stockTone } from './stockTone.ts'

interface Props {
  bottles: number
  /** The figure alone unless given. */
  label?: string
  /** On a ground of its colour, for a place over a photo. */
  isFull?: boolean
  testId?: string
}

/** How many bottles there are, and whether that is enough. */
export function StockTag({ bottles, label = String(bottles), isFull, testId }: Props) {
  const Icon = bottles <= 10 ? ErrorMarkIcon : bottles <= 50 ? WarningIcon : CheckCircleIcon
  const tone = stockTone(bottles)
  return (
    <Tag
      shape="pill"
      icon={<Icon />}
      label={label}
      ink={isFull ? '#fff' : tone}
      fill={isFull ? tone : fillOf(tone)}
      testId={testId}
    />
  )
}
