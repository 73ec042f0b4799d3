import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'

const LABELS: ReadonlyMap<string, string> = new Map([
  ['today', 'Today'],
  ['yesterday', 'Yesterday'],
  ['7d', 'Last 7 Days'],
  ['15d', '15 Days'],
  ['30d', 'Last Month'],
  ['this_month', 'This Month'],
  ['last_month', 'Last Month'],
])
const USUAL = ['today', 'yesterday', '7d', '30d']

interface Props {
  /** "today", "7d" … Others are shown as they are. */
  options?: readonly string[] | undefined
  value: string | undefined
  onPick: (period: string) => unknown
}

/** The period of a page that the server describes. */
export const PeriodChips = ({ options = USUAL, value, onPick }: Props) => (
  <ChoiceChips
    scroll
    label="Period"
    items={options.map((option) => ({
      value: option,
      label: LABELS.get(option) ?? option,
      testId: `period-${option}`,
    }))}
    value={value}
    onPick={onPick}
  />
)
