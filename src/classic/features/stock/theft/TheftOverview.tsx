/*
 * Draws the overview of theft: the loss and its figures, the worst anomalies, the employees and
 * products at risk, and two quick actions. The figures come from the shared TheftState, whose
 * loads are shown by separate LoadViews. The one for the summary wraps all the rest, so the
 * sections below wait for the summary, while the inner loads can be empty or fail without taking
 * the page with them. Nothing is loaded on mounting; the page only hands on refresh, and the
 * surrounding screen starts the first load.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { PeriodSummary } from '#classic/kit/layout/PeriodSummary.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf } from '#classic/kit/theme/tones.ts'
import type { Load } from '#core/async/Load.ts'
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import { TheftState } from '#data/stock/theft/TheftState.ts'
import type { HighRisk, TheftSummary } from '#data/stock/theft/theftRecords.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import {
  AddIcon,
  CheckedShieldIcon,
  ChecklistIcon,
  GroupIcon,
  PlayIcon,
  StockIcon,
  UndoIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AnomalyCard } from './AnomalyCard.tsx'
import { theftTexts } from './texts/index.ts'
import styles from './theft.module.css'
import { errorOf, SHOWN_MS } from './theftWords.ts'

/**
 * The most rows drawn in each list on this page. Of 5 critical anomalies the first 3 are shown,
 * and of 2 both, as slice copes with short lists.
 */
const LISTED = 3

export const TheftOverview = observer(function TheftOverview(props: { top: ReactNode; onSeeAll: () => void }) {
  const t = useTexts(theftTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const theft = app.get(TheftState)
  // These are taken as loads and not as bare values, because LoadView and errorOf need the failure
  // as well as the value.
  const { summary, worst } = theft
  // Refresh is handed over without its object, so TheftState has to keep it bound. StillRows is
  // given the ids of the whole list although at most LISTED cards are drawn, so it also learns of
  // changes further down.
  return (
    <Page pad="16px" top={props.top} onRefresh={theft.refresh} testId="theft-overview">
      <LoadView of={summary} failed={errorOf(app, summary)} retry={common.retry}>
        {(value) => (
          <div className={styles.page}>
            <Summary summary={value} />
            <header>
              <h2>{t.criticalAnomalies}</h2>
              <CustomButton kind="text" label={t.seeAll} testId="theft-see-all" onTap={props.onSeeAll} />
            </header>
            <LoadView
              of={worst}
              failed={errorOf(app, worst)}
              failedTestId="theft-worst-failed"
              isEmptyGood
              empty={
                <StateView
                  icon={<CheckedShieldIcon width={48} color="var(--green-live)" />}
                  title={t.noCritical}
                  text={t.allNormal}
                />
              }
            >
              {(all) => (
                <StillRows ids={all.map(({ id }) => id)}>
                  {all.slice(0, LISTED).map((one) => (
                    <AnomalyCard key={one.id} anomaly={one} />
                  ))}
                </StillRows>
              )}
            </LoadView>
            <h2>{t.highRisk}</h2>
            <SideBySide>
              <Risks of={theft.employees} kind="employees" />
              <Risks of={theft.products} kind="products" />
            </SideBySide>
            <h2>{t.quickActions}</h2>
            <SideBySide>
              <Quick
                icon={<PlayIcon width={32} color="var(--blue)" />}
                title={t.runDetection}
                sub={t.analyze}
                said={t.detectionSoon}
              />
              <Quick
                icon={<AddIcon width={32} color="var(--green-live)" />}
                title={t.newCase}
                sub={t.openInvestigation}
                said={t.caseSoon}
              />
            </SideBySide>
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * Is drawn only from inside the LoadView of the summary, so it can count on a value and needs no
 * empty case.
 */
function Summary({ summary }: { summary: TheftSummary }) {
  const t = useTexts(theftTexts)
  // Each row holds an icon, a label, a finished text and the end of a test id: 'cases' becomes
  // theft-cases. Counts are turned into strings here because they stand beside formatted money.
  // With `as const` the rows are tuples, so the map below can take them apart by position and keep
  // each type.
  const figures = [
    [WarningIcon, t.activeAnomalies, String(summary.activeAnomalies), 'active'],
    [ChecklistIcon, t.openCases, String(summary.openInvestigations), 'cases'],
    [UndoIcon, t.recovered, formatWholeSignedRupees(summary.totalRecovered), 'recovered'],
  ] as const
  return (
    <PeriodSummary
      colours={['var(--red-live)', 'var(--red-deep)']}
      title={t.summary}
      total={formatWholeSignedRupees(summary.totalEstimatedLoss)}
      totalTestId="theft-loss"
      caption={t.estimatedLoss}
      figures={figures.map(([Icon, label, value, id]) => ({
        icon: <Icon width={18} />,
        label,
        value,
        testId: `theft-${id}`,
      }))}
    />
  )
}

/**
 * The title and none entries are keys of the theft texts, not texts, as the language is only known
 * inside a component. `as const` keeps them literal, so t[title] and t[none] are checked by the
 * compiler.
 */
const RISKS = {
  employees: { title: 'employees', none: 'noEmployees', Icon: GroupIcon, tone: 'var(--orange)' },
  products: { title: 'products', none: 'noProducts', Icon: StockIcon, tone: 'var(--purple)' },
} as const

/**
 * One card for both kinds of risk; the kind picks the looks and words and also ends up in the test
 * id and in data-kind for the styles. A failure shows only the short notLoaded text, without the
 * reason that errorOf would add.
 */
const Risks = observer(function Risks({ of, kind }: { of: Load<readonly HighRisk[]>; kind: keyof typeof RISKS }) {
  const t = useTexts(theftTexts)
  const { title, none, Icon, tone } = RISKS[kind]
  // The first LISTED entries are taken as they come. Nothing is sorted here, so the order in the
  // load decides who is shown.
  return (
    <Card pad={12} testId={`theft-${kind}`}>
      <div className={styles.risks}>
        <IconBox icon={<Icon />} tone={tone} fill={fillOf(tone)} />
        <h3>{t[title]}</h3>
        <LoadView of={of} failed={t.notLoaded} isEmptyGood empty={<p className={shared.soft13}>{t[none]}</p>}>
          {(all) =>
            all.slice(0, LISTED).map(({ id, name, count }) => (
              <p key={id} data-kind={kind}>
                <span>{name}</span>
                <b>{count}</b>
              </p>
            ))
          }
        </LoadView>
      </div>
    </Card>
  )
})

/**
 * The whole card takes the tap, and `said` is the message that then shows for SHOWN_MS.
 */
function Quick({ icon, title, sub, said }: { icon: ReactNode; title: string; sub: string; said: string }) {
  return (
    <Card pad={14} onTap={() => SnackbarHelper.showInfo(said, SHOWN_MS)}>
      <span className={styles.quick}>
        {icon}
        <b>{title}</b>
        <small>{sub}</small>
      </span>
    </Card>
  )
}
