import type { ComponentType, SVGProps } from 'react'
import { useTexts } from '#l10n/useTexts.ts'
import { CancelledIcon, CheckCircleIcon, ClockIcon, NotePenIcon } from '../icons.ts'
import { statusTexts } from './texts/index.ts'

/** The sets differ on purpose: people know each screen by its own colours. */
export type StatusSet = 'v2' | 'older' | 'stockUpdates' | 'calendar' | 'records' | 'audits'

type StatusLabel =
  'approved' | 'pending' | 'rejected' | 'draft' | 'completed' | 'running' | 'cancelled' | 'missed' | 'other'

export interface StatusLook {
  readonly label: StatusLabel
  readonly ink: string
  readonly fill: string
  readonly icon: ComponentType<SVGProps<SVGSVGElement>>
}

const labels: Readonly<Record<string, StatusLabel>> = {
  approved: 'approved',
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
  v2: ['#0b6e69', '#7a4700', '#8e2219', '#546a70'],
  older: ['#10b981', '#f59e0b', '#e53935', '#3b82f6'],
  stockUpdates: ['#2e7d32', '#ff8f00', '#e53935', '#ff8f00'],
  calendar: ['#4caf50', '#ff9800', '#f44336', '#ff9800'],
  records: ['#4caf50', '#ff9800', '#f44336', '#9e9e9e'],
  audits: ['#10b981', '#f59e0b', '#ef4444', '#9ca3af'],
}
const v2Fills = ['#e1f2ec', '#fff4e0', '#f9e2de', '#edf2f1']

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
  const label = labels[status.trim().toLowerCase()] ?? 'other'
  const kind = kinds[label]
  const ink = set === 'audits' && label === 'running' ? '#3b82f6' : inks[set][kind]
  return { label, ink, fill: set === 'v2' ? v2Fills[kind]! : `rgb(from ${ink} r g b / 10%)`, icon: icons[kind] }
}

/** With the label in the user's language. */
export function useStatusLook(set: StatusSet, status: string) {
  const t = useTexts(statusTexts)
  const look = statusLook(set, status)
  return { ...look, label: t[look.label] }
}
