/*
 * Lists the sessions that LogReader gives, one card each, and marks the one that is running now.
 * The reading is a Load made through useLoad with the version as its dependency, so a higher
 * version from the parent makes a new Load and asks again. LoadView decides between the cards, the
 * failure text and the empty state.
 */
import { Load } from '#core/async/Load.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { HistoryIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { LogReader } from './LogReader.ts'
import styles from './logs.module.css'
import { logTime } from './logTime.ts'

/** When the app was used on this phone. */
export function SessionsTab({ version }: { version: number }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same question has another answer by then
  const sessions = useLoad((app) => new Load(app, () => app.get(LogReader).sessions()), [version])
  // In the second line of a card, parts that are false drop out before joining: 12 logs, no errors
  // and no known app version give "12 logs · vUnknown", and with 2 errors "2 errors" stands
  // between them.
  return (
    <div className={styles.list} data-testid="sessions">
      <LoadView
        of={sessions}
        failed="The logs could not be read"
        empty={
          <StateView icon={<HistoryIcon width={48} />} title="No sessions" text="Session history will appear here" />
        }
      >
        {(all) => (
          <div className={styles.cards}>
            {all.map(({ id, started_at, log_count, error_count, app_version, isCurrent }) => (
              <Card key={id} pad={12}>
                <Row
                  inCard
                  title={isCurrent ? 'Current Session' : logTime(started_at)}
                  sub={[`${log_count} logs`, error_count > 0 && `${error_count} errors`, `v${app_version ?? 'Unknown'}`]
                    .filter(Boolean)
                    .join(' · ')}
                  side={isCurrent && <Tag tone="good" ink="var(--green-deep)" label="ACTIVE" />}
                />
              </Card>
            ))}
          </div>
        )}
      </LoadView>
    </div>
  )
}
