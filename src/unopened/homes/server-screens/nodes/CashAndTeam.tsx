/*
 * Draws three nodes of a server-described page: the cash in hand, the approvals that wait, and the
 * team's sales of the day. Each asks useNodeData for the answer to its node's api and picks its
 * figures out of that by name. The first two place their own failure strip below the figure, so
 * that a retry is at hand whatever they show. The team list leaves waiting and failure to Fetched
 * and draws its card once there are members.
 */
import { observer } from 'mobx-react-lite'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { asNumber, asText } from '#core/json/convert.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { CheckCircleIcon, ClockIcon, WaitingIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { recordsIn, valueAt } from '#unopened/homes/server-screens/valueAt.ts'
import styles from '../nodes.module.css'
import { useActions } from '../SDUIActionHandler.tsx'
import { FailureStrip, Fetched } from '../SDUIManaPatti.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { useNodeData } from '../useNodeData.ts'
import { textIn } from './propsOf.ts'

const MOST_MEMBERS = 5

export const SDUICashBalanceCard = observer(function SDUICashBalanceCard({ node }: NodeProps) {
  const data = useNodeData(node.api)
  // A ring stands for figures under way and a dash for none known, so that neither reads as an
  // empty till. Once there are figures, an answer without a balance counts as 0 rupees.
  const { value, hasFigures, isWaiting, hasFailed, mana, load } = data
  return (
    <div className={styles.list}>
      <section className={styles.cash} data-testid={`cash-${node.id}`}>
        CASH IN HAND
        {isWaiting ? (
          <Ring size={24} />
        ) : (
          <b>{hasFigures ? formatWholeRupees(asNumber(valueAt(value, 'balance')) ?? 0) : '—'}</b>
        )}
      </section>
      {hasFailed && <FailureStrip mana={mana} onRetry={load} />}
    </div>
  )
})

/** Only there while something waits, or while nobody knows. */
export const SDUIPendingApprovals = observer(function SDUIPendingApprovals({ node }: NodeProps) {
  const actions = useActions()
  const { value, hasFailed, mana, load } = useNodeData(node.api)
  // The first name that holds a number wins, even if it is 0: with pending_count 0 and count 3 the
  // card stays away. With neither, the count is 0 and at most the failure strip is drawn.
  const count = asNumber(valueAt(value, 'pending_count')) ?? asNumber(valueAt(value, 'count')) ?? 0
  return (
    <>
      {count > 0 && (
        <Card pad={14} fill="var(--orange-wash)" testId={`waiting-${node.id}`} onTap={actions.tap(node.action)}>
          <Row
            inCard
            chevron
            lead={<IconBox tone="var(--orange-deep)" fill="var(--surface)" icon={<WaitingIcon />} />}
            title="Pending Approvals"
            sub={`${count} awaiting review`}
          />
        </Card>
      )}
      {hasFailed && <FailureStrip mana={mana} onRetry={load} />}
    </>
  )
})

/** Who has sent in his sale. */
export function SDUITeamTracker({ node }: NodeProps) {
  const data = useNodeData(node.api)
  return (
    <Fetched of={data} skeleton={null}>
      {(value) => {
        // The field that the node names goes first, then the two usual names. An empty list
        // doesn't end the search, so an empty team_status still lets salesmen be shown.
        const lists = [textIn(node, 'field'), 'team_status', 'salesmen'].map((name) => recordsIn(value, name))
        // Members past the fifth are left out without a word. No list with members gives an empty
        // one, and then the whole card is dropped, title included.
        const members = (lists.find(({ length }) => length > 0) ?? []).slice(0, MOST_MEMBERS)
        if (members.length === 0) return null
        return (
          <Card pad={14} testId={`team-${node.id}`}>
            <h2 className={styles.overline}>{textIn(node, 'label') ?? 'TEAM STATUS'}</h2>
            {members.map((member, at) => (
              <Member
                // biome-ignore lint/suspicious/noArrayIndexKey: two may have one name
                key={at}
                name={asText(member.name) ?? asText(member.first_name) ?? ''}
                status={asText(member.status)}
              />
            ))}
          </Card>
        )
      }}
    </Fetched>
  )
}

function Member({ name, status = 'pending' }: { name: string; status: string | undefined }) {
  // Case doesn't matter here, and any status but these two gets the clock. The default "pending"
  // stands in for a missing status, so toLowerCase has a text to work on.
  const isDone = ['submitted', 'approved'].includes(status.toLowerCase())
  const Mark = isDone ? CheckCircleIcon : ClockIcon
  return (
    <p className={styles.member} data-done={isDone || undefined}>
      <b aria-hidden="true">{([...name][0] ?? '?').toUpperCase()}</b>
      <span>{name}</span>
      <Mark width={20} role="img" aria-label={isDone ? 'Submitted' : 'Pending'} />
    </p>
  )
}
