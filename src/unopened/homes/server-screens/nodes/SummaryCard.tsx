/*
 * Draws the summary card, the strip for choosing a period and the tabbed view. The card takes its
 * figures from the dashboard when the page's context has one, and otherwise from the answer to the
 * node's own `api`; in both cases the node's props name the paths to read. The strip likewise
 * leaves the choice to the page if it can, and the tabs pair their labels with the node's children
 * by position. `amountText` is the card's way of writing money, exported for use elsewhere.
 */
import { observer } from 'mobx-react-lite'
import { Activity, type CSSProperties, useState } from 'react'
import { asNumber, asText } from '#core/json/convert.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { formatCompact, lakhs, thousands } from '#core/money/compactRupees.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { parseHexColor } from '#core/text/hexColor.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { ProgressBar } from '#kit/layout/ProgressBar.tsx'
import { SkeletonLoader } from '#kit/layout/Skeleton.tsx'
import type { DashboardSummary } from '#unopened/homes/dashboard/DashboardSummary.ts'
import { valueAt } from '#unopened/homes/server-screens/valueAt.ts'
import { NodeIcon } from '../NodeIcon.tsx'
import styles from '../nodes.module.css'
import { actionIn, useActions } from '../SDUIActionHandler.tsx'
import { useScreen } from '../SDUIContext.ts'
import { FailureStrip } from '../SDUIManaPatti.tsx'
import { type NodeProps, SDUINode } from '../SDUIRenderer.tsx'
import { useNodeData } from '../useNodeData.ts'
import { textIn, textsIn } from './propsOf.ts'

const BLUE = 'var(--navy)'

/** What the homes' dashboard knows, by the names that the server uses for it. */
const OF_DASHBOARD = new Map<string, (summary: DashboardSummary) => unknown>([
  ['todays_sales.total_amount', ({ todaysSales }) => todaysSales.totalAmount],
  ['total_revenue', ({ todaysSales }) => todaysSales.totalAmount],
  ['todays_sales.total_sales', ({ todaysSales }) => todaysSales.totalSales],
  ['purchase_amount', ({ purchaseAmount }) => purchaseAmount],
  ['purchase_count', ({ purchaseCount }) => purchaseCount],
  ['unique_products_sold', ({ uniqueProductsSold }) => uniqueProductsSold],
  ['total_stocked_products', ({ totalStockedProducts }) => totalStockedProducts],
  ['my_status.status', ({ myStatus }) => myStatus?.status],
  ['my_status.record_status', ({ myStatus }) => myStatus?.recordStatus],
])

/** The one figure for which the user has come. */
export const SDUISummaryCard = observer(function SDUISummaryCard({ node }: NodeProps) {
  const actions = useActions()
  const { dashboard } = useScreen()
  // The hook has to run on every render, so under a dashboard it is called without an api instead
  // of being skipped.
  const data = useNodeData(dashboard ? undefined : node.api)
  const known = dashboard ? dashboard.summary : data.value
  // With a dashboard, waiting means neither a summary nor a failure. After a failed first load the
  // card therefore shows a dash, not an endless skeleton, and a summary that is already there
  // stays visible when a later load fails.
  const isLoading = dashboard ? !known && !dashboard.failure : data.isWaiting
  // The prop holds a path, not a figure. With `amount_field` set to `todays_sales.total_amount`,
  // the dashboard's table gives `todaysSales.totalAmount`, while an answer of the node's own is
  // walked along that same path. A path that the table lacks gives undefined.
  const valueIn = (name: string) => {
    const path = textIn(node, name)
    if (path === undefined || !known) return undefined
    return dashboard?.summary ? OF_DASHBOARD.get(path)?.(dashboard.summary) : valueAt(data.value, path)
  }
  const amount = valueIn('amount_field')
  // The server leaves out what is 0. The dashboard doesn't: what it lacks, it doesn't know.
  const isKnown = dashboard ? amount !== undefined : data.hasFigures
  // Missing and 0 come out alike: no number is written, and the line invites a tap for the history
  // instead.
  const count = asNumber(valueIn('count_field')) ?? 0
  // Without a status there is no tag at all. Exactly `submitted` gives the green one, worded by
  // the record status if there is one; any other text gives "NOT SUBMITTED".
  const status = asText(valueIn('status_field'))
  // Read from a fixed place, unlike the status, whose path the node names.
  const recordStatus = asText(
    dashboard ? dashboard.summary?.myStatus?.recordStatus : valueAt(data.value, 'my_status.record_status'),
  )
  const tone = parseHexColor(textIn(node, 'icon_color'), BLUE)
  const button = textIn(node, 'button_label')
  // The inner card takes the tap for the node's action. The retry strip and the button lie outside
  // it, in the outer card that has no tap of its own, so pressing them doesn't set off the card's
  // action as well.
  return (
    <Card pad={0} testId={`card-${node.id}`}>
      <Card pad={18} line={null} onTap={actions.tap(node.action)}>
        <span className={styles.cardHead} style={{ '--tone': tone } as CSSProperties}>
          <NodeIcon name={textIn(node, 'icon') ?? 'trending_up'} size={18} />
          <b>{textIn(node, 'label')}</b>
          {status !== undefined &&
            (status === 'submitted' ? (
              <Tag
                label={(recordStatus ?? 'submitted').toUpperCase()}
                ink="var(--green-deep)"
                fill="var(--good-fill)"
              />
            ) : (
              <Tag label="NOT SUBMITTED" ink="var(--amber-deep)" fill="var(--orange-wash)" />
            ))}
        </span>
        {isLoading ? (
          <SkeletonLoader width={120} height={32} />
        ) : (
          <>
            <strong className={styles.amount} data-testid={`amount-${node.id}`}>
              {isKnown ? amountText(asNumber(amount) ?? 0, textIn(node, 'amount_format')) : '—'}
            </strong>
            {isKnown && (
              <span className={styles.soft}>
                {count > 0 ? `${count} ${textIn(node, 'count_label') ?? 'items'}` : 'Tap to view history'}
              </span>
            )}
          </>
        )}
        <Progress
          done={asNumber(valueIn('progress_numerator_field')) ?? 0}
          total={asNumber(valueIn('progress_denominator_field')) ?? 0}
          label={textIn(node, 'progress_label') ?? 'sold'}
        />
      </Card>
      {data.hasFailed && <FailureStrip mana={data.mana} onRetry={data.load} />}
      {button !== undefined && (
        <div className={styles.cardFoot}>
          <CustomButton
            label={button}
            minHeight={46}
            accent={parseHexColor(textIn(node, 'button_color'), BLUE)}
            icon={<NodeIcon name={textIn(node, 'button_icon') ?? 'arrow_forward'} size={20} />}
            testId={`button-${node.id}`}
            onTap={actions.tap(actionIn(node.props.button_action))}
          />
        </div>
      )}
    </Card>
  )
})

/** "₹ 1,23,456", or "₹1.2L", "₹2.5K", "₹999" */
export const amountText = (rupees: number, format: string | undefined): string =>
  format === 'indian'
    ? formatRupees(rupees, { paise: 'rounded', sign: '₹ ' })
    : `₹${formatCompact(rupees, [lakhs(1), thousands(1)])}`

function Progress({ done, total, label }: { done: number; total: number; label: string }) {
  // Covers a missing total too, which arrives as 0, and keeps the division below from running into
  // it. The percentage is cut, not rounded: 2 of 3 gives 66%, and 199 of 200 gives 99%, so 100%
  // appears only when all is done. More done than the total goes beyond it: 5 of 4 gives 125%.
  if (total <= 0) return null
  return (
    <span className={styles.progress}>
      <span>{`${done}/${total} ${label}`}</span>
      <span>{`${Math.trunc((done * 100) / total)}%`}</span>
      <ProgressBar done={done} total={total} label={label} height={6} color={BLUE} track="var(--grey-wash)" />
    </span>
  )
}

/**
 * Labels for a strip that stands alone. A value not listed here is shown as it came.
 */
const PERIODS: ReadonlyMap<string, string> = new Map([
  ['today', 'Today'],
  ['yesterday', 'Yesterday'],
  ['7d', '7 Days'],
  ['15d', '15 Days'],
  ['30d', '30 Days'],
  ['this_month', 'This Month'],
  ['last_month', 'Last Month'],
])

/** On a page it is the page's own; alone it leads nothing. */
export function SDUIDateFilterStrip({ node }: NodeProps) {
  const { strip } = useScreen()
  // Must come before the early return, as hooks have to run in the same order on every render. The
  // default counts on the first render only; a later change of it doesn't move the choice.
  const [chosen, choose] = useState(textIn(node, 'default') ?? 'today')
  const options = textsIn(node, 'options')
  // The options go on as they are, undefined included, so the page's strip decides what a missing
  // list means.
  if (strip) return strip(options)
  // `7d` becomes "7 Days", whereas `90d` would stay "90d". An empty list is kept and gives no
  // chips; only a missing one brings these four.
  const items = (options ?? ['today', 'yesterday', '7d', '30d']).map((value) => ({
    value,
    label: PERIODS.get(value) ?? value,
  }))
  return <ChoiceChips scroll label="Period" items={items} value={chosen} onPick={choose} />
}

export function SDUITabbedView({ node }: NodeProps) {
  const { tabs } = node.props
  // Entries that are no objects drop out before the positions are counted. One without a label
  // stays, with an empty text, so that the tabs after it keep their children.
  const labels = (Array.isArray(tabs) ? tabs : []).filter(isJsonObject).map(({ label }) => asText(label) ?? '')
  const [shown, show] = useState(0)
  if (labels.length === 0) return null
  // The server may send fewer tabs later on. If the third of three was shown and two remain,
  // min(2, 1) shows the second. The state itself isn't changed, so the third is shown again should
  // it return.
  const current = Math.min(shown, labels.length - 1)
  // A hidden Activity keeps the state and the DOM of its tab, so what was entered there survives a
  // switch, while its effects are stopped until it is shown again.
  return (
    <div>
      <Tabs
        items={labels.map((label, value) => ({ value, label, testId: `tab-${value}` }))}
        value={current}
        onPick={show}
      />
      {labels.map((_, at) => {
        // Undefined when there are fewer children than tabs, which leaves that page empty.
        // Children beyond the last tab are not drawn.
        const child = node.children[at]
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a tab has its place
          <Activity key={at} mode={at === current ? 'visible' : 'hidden'}>
            <div className={styles.tabPage}>{child && <SDUINode node={child} />}</div>
          </Activity>
        )
      })}
    </div>
  )
}
