/*
 * Shows what is known of one day of a shop, to be read and not changed. A single load feeds both
 * halves: readClosedDay brings the records, their sum and the closing, the header takes them from
 * the load's value, and LoadView hands them to the list, where dayAudit turns them into lines.
 * Pulling to refresh runs that same load again.
 */
import { observer } from 'mobx-react-lite'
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
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './closedDay.module.css'
import { type AuditLine, dayAudit } from './dayAudit.ts'
import { readClosedDay } from './readClosedDay.ts'
import type { ClosedDayInput } from './screens.ts'
import { closedDayTexts } from './texts/index.ts'

export default observer(function ClosedDayScreen({ shopId, shopName, day, close }: ScreenProps<ClosedDayInput>) {
  // The name of the shop is no key of the load, since it is only shown and doesn't change what is
  // read.
  const loaded = useLoad((app) => new Load(app, (kept) => readClosedDay(kept, shopId, day)), [shopId, day])
  const { couldNotLoad } = useTexts(commonTexts)
  const t = useTexts(closedDayTexts)
  const dates = useDates()
  const { value, isLoading, hasFailed } = loaded
  // Neither loading nor failed counts as coming too, so the header doesn't show a dash before the
  // load has begun.
  const isComing = !value && (isLoading || !hasFailed)
  // The dash stands for a failed load as well as for a day without entries. A day whose sheets
  // were all sent back has records, so it shows a sum of zero instead. The pill keeps its dots
  // after a failure, because "open" would be a guess.
  const header = (
    <BvHeader
      title={dates.date(day, 'EEE d MMM')}
      subtitle={shopName}
      pill={value ? (value.closing ? t.closed : t.open) : '…'}
      muted
      onBack={close}
      stat={
        <BvHeaderStat
          label={t.totalSale}
          value={isComing ? '…' : value?.records.length ? formatPaiseRupees(value.sold) : '—'}
          size={24}
        />
      }
    />
  )
  return (
    <Page top={header} look="bv" pad="12px 14px" onRefresh={loaded.load} testId="closed-day">
      <LoadView of={loaded} skeleton={<BvKankaal rows={3} />} failed={couldNotLoad} retry={t.tryAgain}>
        {({ records, closing }) => (
          <section>
            <BvSection caption={t.auditTrail} top={0} />
            <ul className={styles.audit}>
              {dayAudit({ t, dates }, day, records, closing).map((line) => (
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
 * The small print is left out where nothing more is known, as for a day without a sale entry.
 */
const Audit = ({ text, more }: AuditLine) => (
  <li>
    {text}
    {more && <small>{more}</small>}
  </li>
)
