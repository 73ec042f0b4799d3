/*
 * Maps a sale's status to its colours and icon, with a neutral look for any status not in the
 * table.
 */
import type { FunctionComponent, SVGProps } from 'react'
import { CancelledIcon, CheckCircleIcon, ClockIcon, PaperIcon } from '#kit/icons.ts'

interface StatusLook {
  readonly ink: string
  readonly fill: string
  readonly Icon: FunctionComponent<SVGProps<SVGSVGElement>>
}

/**
 * Keys are matched exactly as written: "approved" is found, "Approved" gets the neutral look.
 */
const LOOKS: Readonly<Record<string, StatusLook>> = {
  approved: { ink: 'var(--green-deep)', fill: 'var(--good-fill)', Icon: CheckCircleIcon },
  pending: { ink: 'var(--amber-deep)', fill: 'var(--warn-fill)', Icon: ClockIcon },
  rejected: { ink: 'var(--red-deep)', fill: 'var(--bad-fill)', Icon: CancelledIcon },
}
const OTHER: StatusLook = { ink: 'var(--ink-soft)', fill: 'var(--container)', Icon: PaperIcon }

export const statusLook = (status: string): StatusLook => LOOKS[status] ?? OTHER
