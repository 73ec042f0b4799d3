/*
 * Draws a node's figures as a chart, in one of two ways. A node with a list of bars goes to Bars,
 * where barsOf matches that list with the answer; any other goes to Records, where seriesOf reads
 * one or more series out of the answer's records. Both fall back to the same empty view when
 * nothing can be drawn, and both share one height and one way of writing amounts on the axis.
 */
import { TrendChart } from '#classic/kit/layout/TrendChart.tsx'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { ChartIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { BarChart } from '#unopened/kit/layout/BarChart.tsx'
import styles from '../nodes.module.css'
import { Fetched } from '../SDUIManaPatti.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { useNodeData } from '../useNodeData.ts'
import { axisAmount, barsOf, seriesOf } from './chartFigures.ts'
import { textIn, textsIn } from './propsOf.ts'

const HEIGHT = 190

export function SDUIChartWidget({ node }: NodeProps) {
  const data = useNodeData(node.api)
  const title = textIn(node, 'title')
  return (
    <Card pad="12px 14px 12px 12px" radius={12} testId={`chart-${node.id}`}>
      {title !== undefined && <h2 className={styles.chartTitle}>{title}</h2>}
      <Fetched of={data}>
        {(value) =>
          Array.isArray(node.props.bars) ? <Bars node={node} data={value} /> : <Records node={node} data={value} />
        }
      </Fetched>
    </Card>
  )
}

type Props = NodeProps & { data: JsonObject }

const Nothing = () => <StateView icon={<ChartIcon width={44} />} text="No data for this period" />

function Bars({ node, data }: Props) {
  // The cast rests on the Array.isArray check in SDUIChartWidget, which is what leads here.
  const bars = barsOf(node.props.bars as readonly unknown[], data, textIn(node, 'color'))
  // This has to come before the chart: Math.max of no values is -Infinity, which is no top for an
  // axis.
  if (bars.length === 0) return <Nothing />
  return (
    <BarChart
      label={textIn(node, 'title') ?? 'Chart'}
      height={HEIGHT}
      top={Math.max(...bars.map(({ value }) => value))}
      valueLabel={axisAmount}
      groups={bars.map((bar) => ({ label: bar.label, bars: [bar] }))}
    />
  )
}

function Records({ node, data }: Props) {
  // Without y_fields the list of fields is empty, not undefined; seriesOf decides what that means
  // for the series.
  const found = seriesOf(data, {
    field: textIn(node, 'field'),
    xField: textIn(node, 'x_field') ?? 'label',
    yFields: textsIn(node, 'y_fields') ?? [],
    colors: textsIn(node, 'colors') ?? [],
  })
  // The line chart takes its first series apart from the others, hence the split. No series at all
  // leaves first undefined, which ends in the empty view.
  const [first, ...others] = found?.series ?? []
  if (!found || !first) return <Nothing />
  // Either chart is scaled by the one top, so that series can be compared. For a top of 100 the
  // line chart's step is about 24.9994, and four steps end near 99.9975, just below the top.
  const { series, labels, top } = found
  const label = textIn(node, 'title') ?? 'Chart'
  return (
    <>
      {textIn(node, 'chart_type') === 'line' ? (
        <TrendChart
          label={label}
          height={HEIGHT}
          values={first.values}
          tone={first.tone}
          others={others}
          labelAt={(at) => labels[at] ?? ''}
          valueLabel={axisAmount}
          // A hair less than a quarter: rounding would else lose the uppermost line.
          step={top / 4.0001}
          top={top}
        />
      ) : (
        <BarChart
          label={label}
          height={HEIGHT}
          top={top}
          valueLabel={axisAmount}
          groups={labels.map((label, at) => ({
            label,
            bars: series.map(({ values, tone }) => ({ value: values[at] ?? 0, tone })),
          }))}
        />
      )}
      {series.length > 1 && (
        <ul className={styles.legend}>
          {series.map(({ name, tone }) => (
            <li key={name}>
              <i style={{ backgroundColor: tone }} />
              {name}
            </li>
          ))}
        </ul>
      )}
    </>
  )
}
