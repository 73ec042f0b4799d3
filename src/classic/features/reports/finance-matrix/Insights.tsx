/*
 * Shows the first insights of the list under a heading that counts all of them. Insights cuts the
 * list and holds back taps while the rows are changing; Insight draws one row and picks its icon
 * and colour by severity. Nothing is removed here: a dismissal goes up by id, and the row leaves
 * when the parent passes a list without it.
 */
import type { MatrixInsight } from '#data/money/finance-matrix/FinanceMatrixDashboard.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { BulbIcon, CheckCircleIcon, CloseIcon, ErrorMarkIcon, InfoIcon, WarningIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { useStill } from '#kit/touch/useStill.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './matrix.module.css'
import { toned } from './toned.ts'

/**
 * With five insights the heading counts 5 and three rows are drawn; when one of those goes, the
 * fourth moves up.
 */
const SHOWN = 3

const LOOKS = {
  critical: { Icon: ErrorMarkIcon, tone: 'var(--red-live)' },
  warning: { Icon: WarningIcon, tone: 'var(--warn)' },
  success: { Icon: CheckCircleIcon, tone: 'var(--green-live)' },
}
/**
 * For a severity that has no entry in LOOKS, so that a row is still drawn with an icon and a tone.
 */
const OTHER = { Icon: InfoIcon, tone: 'var(--blue)' }

interface Props {
  all: readonly MatrixInsight[]
  onDismiss: (id: string) => unknown
}

/** What the server finds worth a look; the first few of it. */
export const Insights = ({ all, onDismiss }: Props) => {
  const t = useTexts(reportTexts)
  const shown = all.slice(0, SHOWN)
  // The next one comes under the finger, and would go for the whole firm by the same double tap.
  const isStill = useStill(shown.map(({ id }) => id))
  // While the rows aren't still, the tap ends here and the parent hears nothing of it.
  const dismiss = (id: string) => isStill && onDismiss(id)
  return (
    <section className={shared.stack10}>
      <h2 className={styles.insightsHead} style={toned('var(--navy)')}>
        <span className={styles.icon} aria-hidden="true">
          <BulbIcon />
        </span>
        {t.insights}
        <span className={styles.soft} data-testid="matrix-insights">
          {t.insightCount(all.length)}
        </span>
      </h2>
      {shown.map((insight) => (
        <Insight key={insight.id} insight={insight} onDismiss={dismiss} />
      ))}
    </section>
  )
}

function Insight({ insight, onDismiss }: { insight: MatrixInsight } & Pick<Props, 'onDismiss'>) {
  const t = useTexts(reportTexts)
  const { id, title, description, severity } = insight
  // The wider type lets a severity be looked up as a plain string, beyond the three keys that
  // LOOKS is known to have.
  const looks: Readonly<Record<string, typeof OTHER>> = LOOKS
  // The check for an own key matters: a word such as "constructor" would otherwise find what every
  // object inherits, and that has neither Icon nor tone.
  const { Icon, tone } = (Object.hasOwn(looks, severity) && looks[severity]) || OTHER
  return (
    <div className={styles.insight} style={toned(tone)} data-testid={`matrix-insight-${insight.type}`}>
      <span className={styles.icon} aria-hidden="true">
        <Icon />
      </span>
      <div className={styles.words}>
        <p>{title}</p>
        <p className={styles.description}>{description}</p>
      </div>
      <IconButton
        label={t.dismiss(title)}
        icon={<CloseIcon width={18} />}
        testId={`matrix-dismiss-${insight.type}`}
        onTap={() => onDismiss(id)}
      />
    </div>
  )
}
