/*
 * Shows one day of a shop for reading: the total sold, whether a closing record exists, and the
 * audit trail. A single Load feeds both the header and the body, and pulling to refresh runs that
 * same Load again. The records and the closing go through dayAudit, whose lines Audit draws.
 */
import { observer } from 'mobx-react-lite'
import { weekdayDayMonth } from '#classic/kit/dates/shortDates.ts'
import { BvHeader, BvHeaderStat } from '#classic/kit/layout/BvHeader.tsx'
import { Load } from '#core/async/Load.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { BvSection } from '#kit/layout/FormText.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './closedDay.module.css'
import { type AuditLine, dayAudit } from './dayAudit.ts'
import { readClosedDay } from './readClosedDay.ts'
import type { ClosedDayInput } from './screens.ts'

export default observer(function ClosedDayScreen({ shopId, shopName, day, close }: ScreenProps<ClosedDayInput>) {
  // Shop and day are the dependencies, so a change of either leads to a load for the new pair.
  const loaded = useLoad((app) => new Load(app, (kept) => readClosedDay(kept, shopId, day)), [shopId, day])
  const { couldNotLoad } = useTexts(commonTexts)
  const { value, isLoading, hasFailed } = loaded
  // A load that has neither begun nor failed counts as coming too. Otherwise the total would show
  // '—' for a moment, which is meant for a failure or a day without records.
  const isComing = !value && (isLoading || !hasFailed)
  const header = (
    <BvHeader
      title={weekdayDayMonth(day)}
      subtitle={shopName}
      pill={value ? (value.closing ? 'Closed' : 'Khula') : '…'}
      muted
      onBack={close}
      stat={
        <BvHeaderStat
          label="Total sale"
          value={isComing ? '…' : value?.records.length ? formatPaiseRupees(value.sold) : '—'}
          size={24}
        />
      }
    />
  )
  return (
    <Page top={header} look="bv" pad="12px 14px" onRefresh={loaded.load} testId="closed-day">
      <LoadView of={loaded} skeleton={<BvKankaal rows={3} />} failed={couldNotLoad} retry="Dobara koshish">
        {({ records, closing }) => (
          <section>
            <BvSection caption="Audit trail" top={0} />
            <ul className={styles.audit}>
              {dayAudit(day, records, closing).map((line) => (
                <Audit key={line.text} {...line} />
              ))}
            </ul>
          </section>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * A line without more gets no empty small element.
 */
const Audit = ({ text, more }: AuditLine) => (
  <li>
    {text}
    {more && <small>{more}</small>}
  </li>
)
