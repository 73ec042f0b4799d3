/*
 * Lists the records of a node's answer as cards, with a title, a line below it, an amount or a
 * date, and a status tag. The node doesn't hold the words themselves: its properties name the keys
 * under which Item finds them in a record. A tap on a card runs the node's action with that card's
 * record. With no records, an icon and a text of the node's choice take the list's place.
 */
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { asText } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { formatDate } from '#core/time/dateText.ts'
import { dayOf } from '#core/time/readTime.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { recordsIn } from '#unopened/homes/server-screens/valueAt.ts'
import { NodeIcon } from '../NodeIcon.tsx'
import styles from '../nodes.module.css'
import { useActions } from '../SDUIActionHandler.tsx'
import { Fetched } from '../SDUIManaPatti.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { useNodeData } from '../useNodeData.ts'
import { textIn } from './propsOf.ts'

/**
 * An empty_icon outside this list is drawn as the inbox.
 */
const EMPTY_ICONS = 'inbox shopping_cart history receipt store people inventory notifications_none person'.split(' ')

/**
 * Keys are in lower case, as Item lowers a status before it looks here. A status not listed gets
 * the soft ink.
 */
const TONES: ReadonlyMap<string, string> = new Map([
  ...['approved', 'active', 'completed'].map((status) => [status, 'var(--green-deep)'] as const),
  ...['pending', 'submitted'].map((status) => [status, 'var(--orange-deep)'] as const),
  ...['rejected', 'cancelled'].map((status) => [status, 'var(--red-deep)'] as const),
])

/** Whatever the server lists, a card for each. */
export function SDUIDataList({ node }: NodeProps) {
  const data = useNodeData(node.api)
  const icon = textIn(node, 'empty_icon') ?? ''
  return (
    <div className={styles.list} data-testid={`list-${node.id}`}>
      <Fetched of={data}>
        {(value) => {
          const items = recordsIn(value, textIn(node, 'field'))
          return items.length > 0 ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: two may have one id
            items.map((item, at) => <Item key={at} node={node} item={item} />)
          ) : (
            <StateView
              icon={<NodeIcon name={EMPTY_ICONS.includes(icon) ? icon : 'inbox'} size={48} />}
              text={textIn(node, 'empty_text') ?? 'No data'}
            />
          )
        }}
      </Fetched>
    </div>
  )
}

function Item({ node, item }: NodeProps & { item: JsonObject }) {
  const actions = useActions()
  // Two steps: the node's property gives a key, and the key gives the record's value. With
  // item_subtitle "shop_name" the card shows item.shop_name. A property that the node doesn't set
  // gives undefined, and that part of the card stays empty.
  const wordsOf = (name: string) => {
    const key = textIn(node, name)
    return key === undefined ? undefined : asText(item[key])
  }
  // Decided by the node, not by the record: once item_amount is set, a record without that value
  // shows ₹0, and item_date isn't shown for any of them.
  const hasAmount = textIn(node, 'item_amount') !== undefined
  const status = wordsOf('item_status')
  const tone = TONES.get(status?.toLowerCase() ?? '') ?? 'var(--ink-soft)'
  return (
    <Card pad={14} radius={12} onTap={actions.tap(node.action, item)}>
      <Row
        inCard
        title={asText(item[textIn(node, 'item_title') ?? 'name'])}
        sub={wordsOf('item_subtitle')}
        side={
          <span className={styles.side}>
            {hasAmount ? <b>{`₹${wordsOf('item_amount') ?? 0}`}</b> : shortDate(wordsOf('item_date'))}
            {status !== undefined && <Tag label={status} ink={inkOf(tone)} fill={fillOf(tone)} />}
          </span>
        }
      />
    </Card>
  )
}

/** "5/3/2026" */
function shortDate(text: string | undefined) {
  // A text that dayOf can't read as a day is shown as it came, and a missing one stays undefined.
  const day = text && dayOf(text)
  return day ? formatDate(day, 'd/M/yyyy') : text
}
