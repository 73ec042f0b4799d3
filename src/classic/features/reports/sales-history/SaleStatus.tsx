/*
 * Draws the two kinds of small tags on the history's cards and rows: the status of a sheet, and a
 * chip for each tally. The status picks icon and ink from a table here, but its words come from
 * the kit's shared label.
 */
import type { ComponentType, SVGProps } from 'react'
import { saleStatusLabel } from '#classic/kit/sales/saleStatusLabel.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CancelledIcon, CheckCircleIcon, ClockIcon, DocumentIcon, UndoIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { useTexts } from '#l10n/useTexts.ts'

/**
 * Icon and ink go together, so a status can't get one without the other.
 */
type Look = readonly [Icon: ComponentType<SVGProps<SVGSVGElement>>, ink: string]

/** This list's own colours: what waits is blue, what was taken back purple. */
const LOOKS: Readonly<Record<string, Look>> = {
  approved: [CheckCircleIcon, 'var(--green-deep)'],
  pending: [ClockIcon, 'var(--navy)'],
  rejected: [CancelledIcon, 'var(--red-deep)'],
  returned: [UndoIcon, 'var(--purple)'],
}

export function SaleStatus({ status }: { status: string }) {
  const kit = useTexts(kitTexts)
  // A status that isn't in the table still gets a tag, with the document icon in soft ink.
  const [Icon, ink] = LOOKS[status] ?? [DocumentIcon, 'var(--ink-soft)']
  return (
    <Tag icon={<Icon />} ink={ink} fill="var(--container-low)" label={saleStatusLabel(kit, status).toUpperCase()} />
  )
}

/** What was sold, and how many bottles. */
export const Tallies = ({ of }: { of: readonly string[] }) => (
  <span className={shared.chips6}>
    {of.map((text) => (
      <Tag key={text} label={text} ink="var(--ink)" fill="var(--container)" />
    ))}
  </span>
)
