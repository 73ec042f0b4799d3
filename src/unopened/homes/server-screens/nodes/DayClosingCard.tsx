/*
 * Shows the day-closing card of the role homes inside a server-described page, with titles and
 * colours taken from the node. The figures aren't fetched through the node: failure and reload
 * come from DashboardProvider. Where the screen has a dashboard of its own, this node leaves the
 * failure strip to it.
 */
import { observer } from 'mobx-react-lite'
import { parseHexColor } from '#core/text/hexColor.ts'
import { useApp } from '#l10n/useApp.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { DayClosingCard } from '#unopened/homes/role-homes/screens.ts'
import { SDUIMana } from '#unopened/homes/server-screens/SDUIMana.ts'
import styles from '../nodes.module.css'
import { useScreen } from '../SDUIContext.ts'
import { FailureStrip } from '../SDUIManaPatti.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { textIn } from './propsOf.ts'
import { useLeadingPeriod } from './Scaffold.tsx'

/** The older homes' card, in the server's words and colours. */
export const SDUIDayClosingCard = observer(function SDUIDayClosingCard({ node }: NodeProps) {
  const { dashboard: led, dateFilter } = useScreen()
  const { failure, loadDashboard } = useApp().get(DashboardProvider)
  // The hook is called in either case, as React's hooks must be; the second argument tells whether
  // this card is the one to lead the period.
  useLeadingPeriod(dateFilter, !led)
  // A colour that the node doesn't name stays undefined, which leaves the choice to the card.
  const colour = (name: string) => {
    const text = textIn(node, name)
    return text === undefined ? undefined : parseHexColor(text)
  }
  return (
    <div className={styles.list}>
      {failure && !led && <FailureStrip mana={SDUIMana.fromResponse(failure)} onRetry={loadDashboard} />}
      <DayClosingCard
        look={{
          title: textIn(node, 'label'),
          expenses: textIn(node, 'expense_label'),
          cash: textIn(node, 'cash_label'),
          upi: textIn(node, 'upi_label'),
          button: textIn(node, 'expense_button_label'),
          fill: colour('dark_bg'),
          buttonFill: colour('expense_button_color'),
        }}
      />
    </div>
  )
})
