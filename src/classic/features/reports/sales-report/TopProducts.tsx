/*
 * Lists the first products of the period with rank, quantity and amount. The list is worked out
 * from the records and has three outcomes: undefined while the goods aren't all known, which shows
 * the loading view with its retry; empty, which leaves out the whole section; and filled, which
 * gives the rows.
 */
import { useMemo } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import type { PeriodSales } from '#data/sales/periods/PeriodSales.ts'
import { productsOf } from '#data/sales/periods/salesReport.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { StarIcon } from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { ReportSection } from './ReportSection.tsx'
import styles from './salesReport.module.css'

/**
 * The list is cut, not sorted, here: the order is the one in which productsOf returns it.
 */
const SHOWN = 5

interface Props {
  records: readonly DailySalesRecord[]
  /** Sheets of which not all goods are known yet. */
  missing: PeriodSales['long']
}

/** What has brought the most. */
export function TopProducts({ records, missing }: Props) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  const products = useMemo(() => productsOf(records), [records])
  // Undefined must not end here: its length is undefined too, not 0, so it passes on to the
  // loading view below.
  if (products?.length === 0) return null
  // The rank is the position plus one. The first row's mark is true or undefined, never false,
  // because React would write a false data attribute out as "false", and a selector for its mere
  // presence would match each row.
  return (
    <ReportSection icon={<StarIcon />} title={t.topProducts}>
      {products ? (
        products.slice(0, SHOWN).map(({ name, quantity, amount }, at) => (
          <Row
            // biome-ignore lint/suspicious/noArrayIndexKey: each has its rank
            key={at}
            line
            lead={
              <span className={styles.rank} data-first={at === 0 || undefined}>
                {at + 1}
              </span>
            }
            title={name || t.unnamed}
            sub={t.units(quantity)}
            side={<Amount text={formatRupees(amount)} tone="var(--green-deep)" />}
          />
        ))
      ) : (
        <LoadView of={missing} failed={t.productsNotLoaded} retry={common.retry}>
          {() => null}
        </LoadView>
      )}
    </ReportSection>
  )
}
