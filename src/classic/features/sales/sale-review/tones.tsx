import type { FunctionComponent, SVGProps } from 'react'
import { CancelledIcon, CheckCircleIcon, HelpIcon, WarningIcon } from '#kit/icons.ts'

/** How a check has ended: `tones.module.css` has its colours. */
export type ReviewTone = 'bad' | 'warn' | 'good' | 'info' | 'plain'

const ICONS: Readonly<Record<ReviewTone, FunctionComponent<SVGProps<SVGSVGElement>>>> = {
  bad: CancelledIcon,
  warn: WarningIcon,
  good: CheckCircleIcon,
  info: CheckCircleIcon,
  plain: HelpIcon,
}

export const ToneIcon = ({ tone, size = 18 }: { tone: ReviewTone; size?: number }) => {
  const Icon = ICONS[tone]
  return <Icon width={size} />
}

/** Anything that isn't critical only wants a look. */
export const toneOfSeverity = (severity: string): ReviewTone => (severity === 'critical' ? 'bad' : 'warn')
