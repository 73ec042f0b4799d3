/*
 * Turns a status word from the server into a label, two colours and an icon. The word gives a
 * label, the label one of four kinds, and the kind is the index into the colours of the asked set
 * and into the icons. `statusLook` does this without React; `useStatusLook` then swaps the label
 * for its text in the user's language.
 */
import type { ComponentType, SVGProps } from 'react'
import { useTexts } from '#l10n/useTexts.ts'
import { BlockIcon, CancelledIcon, CheckCircleIcon, ClockIcon, NotePenIcon } from '../icons.ts'
import { statusTexts } from './texts/index.ts'

/** The sets differ on purpose: people know each screen by its own colours. */
export type StatusSet = 'v2' | 'older' | 'stockUpdates' | 'records' | 'reports' | 'audits'

type StatusLabel =
  'approved' | 'pending' | 'rejected' | 'draft' | 'completed' | 'running' | 'cancelled' | 'missed' | 'other'

export interface StatusLook {
  readonly label: StatusLabel
  readonly ink: string
  readonly fill: string
  readonly icon: ComponentType<SVGProps<SVGSVGElement>>
}

/**
 * Keys must be in lower case without blanks around them, as `statusLook` brings the word into that
 * form first. Two words may share a label: 'received' shows as approved.
 */
const labels: Readonly<Record<string, StatusLabel>> = {
  approved: 'approved',
  received: 'approved',
  pending: 'pending',
  rejected: 'rejected',
  draft: 'draft',
  completed: 'completed',
  in_progress: 'running',
  cancelled: 'cancelled',
  missed: 'missed',
}

/** Good, waiting, bad, everything else. */
const inks: Readonly<Record<StatusSet, readonly [string, string, string, string]>> = {
  v2: ['var(--bv-ok-ink)', 'var(--bv-warn-ink)', 'var(--bv-danger-ink)', 'var(--bv-ink-soft)'],
  older: ['var(--green-live)', 'var(--amber-live)', 'var(--red-live)', 'var(--blue-live)'],
  stockUpdates: ['var(--green-deep)', 'var(--orange)', 'var(--red-live)', 'var(--orange)'],
  records: ['var(--green)', 'var(--orange)', 'var(--red)', 'var(--grey)'],
  reports: ['var(--bv-ok-ink)', 'var(--bv-warn-ink)', 'var(--bv-danger-ink)', 'var(--ink-soft)'],
  audits: ['var(--green-live)', 'var(--amber-live)', 'var(--red-live)', 'var(--grey)'],
}
/**
 * In the order of `inks`; other sets derive their fill from the ink.
 */
const v2Fills = ['var(--bv-ok-surface)', 'var(--bv-warn-surface)', 'var(--bv-danger-surface)', 'var(--bv-hairline)']

/**
 * Each number is a position in a row of `inks`, in `v2Fills` and in `icons`: whoever reorders one
 * must reorder all.
 */
const kinds: Readonly<Record<StatusLabel, 0 | 1 | 2 | 3>> = {
  approved: 0,
  completed: 0,
  pending: 1,
  running: 1,
  rejected: 2,
  cancelled: 2,
  draft: 3,
  missed: 3,
  other: 3,
}
const icons = [CheckCircleIcon, ClockIcon, CancelledIcon, NotePenIcon] as const

/** How a status from the server looks, whatever its case and the blanks around it. */
export function statusLook(set: StatusSet, status: string): StatusLook {
  // ' In_Progress ' becomes 'in_progress' and so 'running'; a word such as 'on_hold' isn't listed
  // and becomes 'other'.
  const label = labels[status.trim().toLowerCase()] ?? 'other'
  // Whoever takes back his own delivery or request has done nothing wrong.
  if (label === 'cancelled' && (set === 'older' || set === 'stockUpdates')) {
    return { label, ink: 'var(--ink-soft)', fill: 'var(--container)', icon: BlockIcon }
  }
  const kind = kinds[label]
  // Running and pending are both kind 1. In audits running is blue all the same, which tells it
  // from the amber of pending.
  const ink = set === 'audits' && label === 'running' ? 'var(--blue-live)' : inks[set][kind]
  return { label, ink, fill: set === 'v2' ? v2Fills[kind]! : `rgb(from ${ink} r g b / 10%)`, icon: icons[kind] }
}

/** With the label in the user's language. */
export function useStatusLook(set: StatusSet, status: string) {
  const t = useTexts(statusTexts)
  const look = statusLook(set, status)
  // From here on `label` is text to show, no longer a key to compare with.
  return { ...look, label: t[look.label] }
}
