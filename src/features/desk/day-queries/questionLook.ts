import type { Sawaal } from '#data/desk/day-queries/SawaalDinPoora.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'

/** "Photo 2 · row 7" */
export const questionPlace = ({ photo, row }: Sawaal, configText: Bhasha['configText']): string =>
  [configText('dq.photo', { n: photo }), ...(row > 0 ? [configText('dq.row', { n: row })] : [])].join(' · ')

/** What can be chosen. `choice` is what the server knows the option by, whatever is left out here. */
export const optionsOf = ({ options, customOption }: Sawaal): readonly { choice: number; text: string }[] =>
  options.map((text, choice) => ({ choice, text })).filter(({ choice, text }) => choice !== customOption && text !== '')
