/*
 * Shows how many security codes there are in which state, and the consideration fee that follows
 * from the bottles sold. CodeStatistics deals with loading, retrying and pulling to refresh, and
 * Counts draws the numbers once they are there. Nothing is stored here: the fee is worked out
 * again at each drawing.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import type { Load } from '#core/async/Load.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { SecurityCodeStats } from '#data/stock/excise/SecurityCode.ts'
import { BrokenPictureIcon, CartIcon, HelpIcon, QrIcon, RupeeIcon, StockIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { FEE_PER_BOTTLE, TONES } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { excisePageTexts } from '../texts/index.ts'

export const CodeStatistics = observer(function CodeStatistics({ stats }: { stats: Load<SecurityCodeStats> }) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  // Pulling calls stats.load as a bare function, so it has to work without its object in front.
  return (
    <PullToRefresh onRefresh={stats.load}>
      <LoadView of={stats} failed={t.codesNotLoaded} saysWhy retry={common.retry}>
        {(value) => <Counts stats={value} />}
      </LoadView>
    </PullToRefresh>
  )
})

/**
 * The total is the one in the statistics, not a sum of the four tiles, so the two needn't agree.
 */
function Counts({ stats: { totalCodes, inStock, sold, damaged, missing } }: { stats: SecurityCodeStats }) {
  const t = useTexts(excisePageTexts)
  // The labels serve as React keys and have to differ from one another in every language.
  const tiles = [
    { label: t.inStock, count: inStock, tone: TONES.green, Icon: StockIcon },
    { label: t.sold, count: sold, tone: TONES.blue, Icon: CartIcon },
    { label: t.damaged, count: damaged, tone: TONES.red, Icon: BrokenPictureIcon },
    { label: t.missing, count: missing, tone: TONES.orange, Icon: HelpIcon },
  ]
  // The fee is the sold count times FEE_PER_BOTTLE: at a rate of 2 rupees, 30 sold bottles would
  // make 60. Codes in stock, damaged or missing add nothing to it. The rate shown and the rate
  // multiplied are the same constant, so they can't drift apart.
  return (
    <div className={styles.cards} style={{ padding: 16 }} data-testid="code-counts">
      <section className={`${styles.banner} ${styles.rounded}`} style={{ '--tone': TONES.purple } as CSSProperties}>
        <QrIcon width={48} />
        {t.totalSecurityCodes}
        <b className={styles.whole}>{totalCodes}</b>
      </section>
      <SideBySide>
        {tiles.map(({ label, count, tone, Icon }) => (
          <Card key={label} radius={12}>
            <div className={styles.scan}>
              <Icon width={36} color={tone} />
              <div className={styles.figures} data-big>
                <div>
                  <b style={{ color: tone }}>{count}</b>
                  <small>{label}</small>
                </div>
              </div>
            </div>
          </Card>
        ))}
      </SideBySide>
      <Panel title={t.considerationFees} icon={<RupeeIcon width={24} />} tone={TONES.green}>
        <KeyValue label={t.bottlesSold} value={sold} />
        <KeyValue label={t.feePerBottle} value={formatWholeRupees(FEE_PER_BOTTLE)} />
        <KeyValue strong line label={t.totalFees} value={formatWholeRupees(sold * FEE_PER_BOTTLE)} tone={TONES.green} />
      </Panel>
    </div>
  )
}
