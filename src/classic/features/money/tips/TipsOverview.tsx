/*
 * Builds the first tab of the tips screen: the figures of the period, the first few tips and the
 * earnings of each employee. The summary and the tips are separate loads on the same `TipsState`,
 * so one can fail while the other is shown. Without a shop, a card asking for one takes the place
 * of the summary, while the list of tips is drawn either way. The employees come out of the
 * summary's value and have no loading or failure view of their own.
 */
import { observer } from 'mobx-react-lite'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { PeriodSummary } from '#classic/kit/layout/PeriodSummary.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { TipsState } from '#data/money/tips/TipsState.ts'
import type { TipEntry, TipsSummary } from '#data/money/tips/tipRecords.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { ClockIcon, GroupIcon, OfficeIcon, PersonIcon, RupeeIcon, WarningIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { moneyTexts } from '../texts/index.ts'
import { TipsList } from './TipsList.tsx'
import styles from './tips.module.css'

/**
 * Counted from the front of `tips.tips` as it comes, with no sorting here: of 12 tips the first 5
 * are drawn.
 */
const SHOWN = 5
const GREEN = 'var(--green-live)'
const PURPLE = 'var(--purple)'

export const TipsOverview = observer(function TipsOverview({ tips }: { tips: TipsState }) {
  const t = useTexts(moneyTexts)
  const { shopId, summary } = tips
  // Falls back to an empty list without a shop, while the summary has no value, or when it has no
  // `byEmployee`. The section then goes away together with its heading.
  const employees = (shopId && summary.value?.byEmployee) || []
  // An employee without an id is keyed by name. The round icon shows the first character of the
  // name: spreading the string splits it by code points, so a character made of two UTF-16 units
  // isn't cut in half, and an empty name gives '?'.
  return (
    <div className={styles.page}>
      {shopId ? (
        <LoadView
          of={summary}
          failed={t.summaryNotLoaded}
          saysWhy
          icon={<WarningIcon width={40} color="var(--red-live)" />}
          failedTestId="tips-summary-failed"
        >
          {(value) => <Summary summary={value} />}
        </LoadView>
      ) : (
        <Card>
          <StateView icon={<OfficeIcon width={48} />} title={t.selectShop} text={t.selectShopForTips} />
        </Card>
      )}
      <h2>{t.recentTips}</h2>
      <TipsList
        of={tips.tips}
        notLoaded={t.tipsNotLoaded}
        failedTestId="tips-failed"
        none={{ Icon: RupeeIcon, title: t.noTips, text: t.addFirstTip }}
      >
        {(all) => all.slice(0, SHOWN).map((tip) => <TipCard key={tip.id} tip={tip} />)}
      </TipsList>
      {employees.length > 0 && (
        <>
          <h2>{t.byEmployee}</h2>
          {employees.map(({ employeeId, employeeName, tipCount, totalEarned }) => (
            <Card key={employeeId ?? employeeName} pad={12}>
              <Row
                inCard
                lead={
                  <IconBox
                    isRound
                    icon={<b aria-hidden="true">{[...employeeName][0]?.toUpperCase() ?? '?'}</b>}
                    tone={inkOf(PURPLE)}
                    fill={fillOf(PURPLE)}
                  />
                }
                title={employeeName}
                sub={t.tipCount(tipCount)}
                side={<Amount text={formatWholeRupees(totalEarned)} tone={inkOf(GREEN)} />}
              />
            </Card>
          ))}
        </>
      )}
    </div>
  )
})

/**
 * The entries are a count, so they go through `String` and not through the rupee format, which
 * would put a ₹ before them.
 */
function Summary({ summary }: { summary: TipsSummary }) {
  const t = useTexts(moneyTexts)
  return (
    <PeriodSummary
      colours={['var(--violet-live)', 'var(--purple)']}
      total={formatWholeRupees(summary.totalTips)}
      totalTestId="tips-total"
      caption={t.totalTips}
      figures={[
        { label: t.pooled, value: formatWholeRupees(summary.pooledTips), testId: 'tips-pooled' },
        { label: t.individual, value: formatWholeRupees(summary.individualTips), testId: 'tips-individual' },
        { label: t.entries, value: String(summary.totalEntries), testId: 'tips-entries' },
      ]}
    >
      <p className={styles.pill}>
        <ClockIcon width={16} />
        {t.pendingAndPaid(formatWholeRupees(summary.pendingPayouts), formatWholeRupees(summary.paidPayouts))}
      </p>
    </PeriodSummary>
  )
}

/**
 * A tip without an employee name, be it missing or empty, shows when it was created instead, in
 * Indian time.
 */
function TipCard({ tip }: { tip: TipEntry }) {
  const t = useTexts(moneyTexts)
  const { date } = useDates()
  const { id, amount, employeeName, createdAt, isPooled } = tip
  // Icon, label and tone are picked together, so a pooled tip can't end up with the colour of an
  // individual one. `as const` keeps each a tuple; as a plain array, `Icon` would have the type of
  // all three values and couldn't be rendered.
  const [Icon, label, tone] = isPooled
    ? ([GroupIcon, t.pooled, PURPLE] as const)
    : ([PersonIcon, t.individual, GREEN] as const)
  return (
    <Card pad={12} testId={`tip-${id}`}>
      <Row
        inCard
        lead={<IconBox icon={<Icon width={22} />} tone={inkOf(tone)} fill={fillOf(tone)} />}
        title={formatWholeRupees(amount)}
        sub={employeeName || date(createdAt, 'MMM d, h:mm a', 'india')}
        side={<Tag label={label} ink={inkOf(tone)} fill={fillOf(tone)} />}
      />
    </Card>
  )
}
