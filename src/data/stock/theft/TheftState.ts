/*
 * Keeps what the theft page shows: the summary, the worst anomalies, risky employees and products,
 * unread alerts, and the lists that depend on filters. Each of these is a `Load` that asks
 * `TheftDetectionService`. The filtered lists are made when first read, one for each choice of
 * filters, and `refresh` drops those not in view. Answers and alert changes are kept by id, so
 * that a repeated tap meets the one already begun. A change of session clears the filters and all
 * that is kept in the maps.
 */
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { AnomalyAnswer } from './AnomalyAnswer.ts'
import { LOOKED_THROUGH, type Period, TheftDetectionService } from './TheftDetectionService.ts'
import type { AnomalyType, InvestigationStatus, SeverityLevel } from './theftKinds.ts'
import type { Anomaly, HighRisk, Investigation, TheftAlert, TheftSummary } from './theftRecords.ts'

const PERIOD_MS = 7 * DAY_MS
/**
 * The order counts: `#getWorst` puts its answers together in just this order.
 */
const WORST = ['critical', 'high'] as const
/**
 * For each severity, so up to 20 in all.
 */
const WORST_SHOWN = 10

/** What looks odd in the firm's shops, with the filters. Both outlive the page, and go with whoever is signed in. */
export class TheftState extends InApp {
  /**
   * Undefined stands for all types, as the service leaves such a value out of its query.
   */
  type: AnomalyType | undefined
  severity: SeverityLevel | undefined
  /**
   * When true, the list holds open and answered anomalies together, not the answered ones alone.
   */
  showsResolved = false
  status: InvestigationStatus | undefined
  readonly summary: Load<TheftSummary>
  /** The critical ones first, whatever has come since. */
  readonly worst: Load<readonly Anomaly[]>
  readonly employees: Load<readonly HighRisk[]>
  readonly products: Load<readonly HighRisk[]>
  readonly alerts: Load<readonly TheftAlert[]>
  readonly #theft: TheftDetectionService
  /** What was loaded under each choice of filters. */
  readonly #anomalies = new Map<string, Load<readonly Anomaly[]>>()
  /**
   * Undefined is a key like the others here: the list of all statuses.
   */
  readonly #investigations = new Map<InvestigationStatus | undefined, Load<readonly Investigation[]>>()
  readonly #answers = new Map<string, AnomalyAnswer>()
  /**
   * By the id of an alert, or "all" for marking them all as read.
   */
  readonly #alertSaves = new Map<string, SureSave>()

  constructor(app: App) {
    super(app)
    const theft = app.get(TheftDetectionService)
    this.#theft = theft
    this.summary = new Load(app, () => theft.getSummary(this.#period()))
    this.worst = new Load(app, () => this.#getWorst())
    this.employees = new Load(app, theft.getHighRiskEmployees)
    this.products = new Load(app, theft.getHighRiskProducts)
    this.alerts = new Load(app, () => theft.getUnreadAlerts())
    makeState(this, {
      summary: false,
      worst: false,
      employees: false,
      products: false,
      alerts: false,
      answerTo: false,
      refresh: false,
      dismissAlert: false,
      markAllAlertsRead: false,
    })
    app.session.onChange(this.forget)
  }

  get anomalies(): Load<readonly Anomaly[]> {
    const { type, severity, showsResolved } = this
    // The key is the choice as text, such as "void_pattern low false". The `Load` keeps the
    // filters it was made with, so a later change of filter can't put other rows into it; only the
    // period is worked out anew.
    return getOrMake(this.#anomalies, `${type} ${severity} ${showsResolved}`, () => {
      const ask = () => this.#theft.getAnomalies({ type, severity, isOpen: !showsResolved, period: this.#period() })
      return new Load(this.app, ask)
    })
  }

  get investigations(): Load<readonly Investigation[]> {
    const { status } = this
    return getOrMake(
      this.#investigations,
      status,
      () => new Load(this.app, () => this.#theft.getInvestigations(status)),
    )
  }

  setType(type: AnomalyType | undefined) {
    this.type = type
  }

  setSeverity(severity: SeverityLevel | undefined) {
    this.severity = severity
  }

  setShowsResolved(showsResolved: boolean) {
    this.showsResolved = showsResolved
  }

  setStatus(status: InvestigationStatus | undefined) {
    this.status = status
  }

  /**
   * A second call for the same id returns the first object, and with it a save that may still be
   * under way. A new one could send a second answer.
   */
  answerTo = (anomaly: Anomaly): AnomalyAnswer =>
    getOrMake(this.#answers, anomaly.id, () => new AnomalyAnswer(this.app, anomaly))

  /** What was loaded under other filters is old from now on. */
  refresh = async (): Promise<void> => {
    // Reading the getters makes the two current loads if there are none yet, so they have to be
    // read before the others are dropped. The loops compare by identity, and a `Map` allows
    // deleting while it is walked through.
    const { anomalies, investigations } = this
    for (const [key, load] of this.#anomalies) if (load !== anomalies) this.#anomalies.delete(key)
    for (const [key, load] of this.#investigations) if (load !== investigations) this.#investigations.delete(key)
    const { summary, worst, employees, products, alerts } = this
    const all = [summary, worst, employees, products, alerts, anomalies, investigations]
    await Promise.all(all.map((load) => load.load()))
  }

  dismissAlert = (id: string): Promise<void> =>
    this.#saveAlerts(
      id,
      () => this.#theft.dismissAlert(id),
      (unread) => !unread.some((alert) => alert.id === id),
    )

  markAllAlertsRead = (): Promise<void> => {
    // The ids are noted before anything is sent: an alert that comes in meanwhile must not make
    // the save look undone.
    const ids = this.alerts.value?.map(({ id }) => id) ?? []
    return this.#saveAlerts(
      'all',
      this.#theft.markAllAlertsRead,
      (unread) => !unread.some(({ id }) => ids.includes(id)),
    )
  }

  /** An answer that isn't taken leaves its alert in the list, where it can be tapped again. */
  async #saveAlerts(
    key: string,
    send: () => Promise<ApiResponse>,
    isDone: (unread: readonly TheftAlert[]) => boolean,
  ): Promise<void> {
    // The same `SureSave` is used for a key until its end is "saved", so a tap after a failure
    // goes on with it.
    const saving = getOrMake(this.#alertSaves, key, () => new SureSave(this.app))
    const end = await saving.save(send, async () => {
      // The default of 20 would be too few here: an alert further down would be missing from the
      // answer and seem dismissed.
      const { data } = await this.#theft.getUnreadAlerts(LOOKED_THROUGH)
      return data && { isDone: isDone(data) }
    })
    if (end !== 'saved') return
    // The next use of this key, above all "all", is a new change and needs a new save.
    this.#alertSaves.delete(key)
    await Promise.all([this.alerts.load(), this.summary.load()])
  }

  async #getWorst(): Promise<ApiResponse<Anomaly[]> | Anomaly[]> {
    const open = (severity: SeverityLevel) => ({ severity, isOpen: true, limit: WORST_SHOWN })
    // Each severity is asked for by itself, so that many newer "high" ones can't push a "critical"
    // one out of the limit. `Promise.all` keeps the order of `WORST`, whichever answer comes
    // first.
    const answers = await Promise.all(WORST.map((severity) => this.#theft.getAnomalies(open(severity))))
    const newestFirst = (a: Anomaly, b: Anomaly) => b.detectedAt.getTime() - a.detectedAt.getTime()
    // One failed answer is returned as the result, since half a list would look complete.
    // Otherwise each severity is sorted by itself: a critical one of Monday stands before a high
    // one of Tuesday.
    return answers.find(({ success }) => !success) ?? answers.flatMap(({ data = [] }) => data.toSorted(newestFirst))
  }

  /** Until now, at each load: the app may have been open for weeks. */
  #period(): Period {
    // The end is the server's time, and the start lies seven times 24 hours before it.
    const to = this.app.get(ServerClock).now()
    return { from: new Date(to.getTime() - PERIOD_MS), to }
  }

  /**
   * With the maps emptied, the next read of a filtered list makes a new `Load`, and nobody meets
   * the answers that another had begun.
   */
  private forget() {
    this.type = undefined
    this.severity = undefined
    this.showsResolved = false
    this.status = undefined
    this.#anomalies.clear()
    this.#investigations.clear()
    this.#answers.clear()
    this.#alertSaves.clear()
  }
}
