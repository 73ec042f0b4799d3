/*
 * Lays out the sale for a last look: the shop and day, the rows to be booked with their totals, a
 * way to add from the inventory, and the summaries. SaleItems sorts the reviewed rows by their
 * fate and edited quantity into listed, excluded and hidden ones. Rows are known by their position
 * in reviewed.rows, which is also the key into the edits, while the numbers on screen are counted
 * afresh. The totals are taken from state.sold and state.total, not from the rows as drawn.
 */
import { observer } from 'mobx-react-lite'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { fateOf } from '#data/sales/smart-sale/soldRows.ts'
import { HiddenIcon, PlusIcon, ShopIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { addFromInventory } from '../sheets/rowSheets.tsx'
import { saleResultTexts } from '../texts/index.ts'
import styles from './confirm.module.css'
import { AddedRow, SaleRow } from './SaleRow.tsx'
import { Summaries } from './Summaries.tsx'

/** The last look: exactly what will be booked. */
export const ConfirmStep = observer(function ConfirmStep({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { date } = useDates()
  const { shop, day, size } = state
  return (
    <div className={styles.step}>
      <Card look="older" pad={12} radius={12}>
        <Row
          inCard
          lead={<IconBox icon={<ShopIcon />} />}
          title={shop.name}
          sub={date(day, 'EEEE, dd MMM yyyy')}
          side={size}
        />
      </Card>
      <SaleItems state={state} />
      <Card look="older" pad={14} radius={12} testId="add-from-inventory" onTap={() => addFromInventory(state)}>
        <Row
          inCard
          lead={<IconBox icon={<PlusIcon />} />}
          title={t.addFromInventory}
          sub={t.rowsMissed(size || t.allSizes)}
          chevron
        />
      </Card>
      <Summaries state={state} />
    </div>
  )
})

/**
 * An observer in its own right, because MobX tracks what each component reads while it renders:
 * the quantities and added rows are read here, not in ConfirmStep.
 */
const SaleItems = observer(function SaleItems({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { reviewed, edits, sold, size } = state
  // Kept in step with reviewed.rows, so fates[at] and edits.quantities.get(at) speak of the same
  // row.
  const fates = reviewed.rows.map((_row, at) => fateOf(reviewed, at))
  // A row without an entry in the quantities counts as 0 and so isn't listed.
  const isListed = (at: number) => fates[at] !== 'otherSize' && (edits.quantities.get(at) ?? 0) > 0
  // Holds positions, not rows. With quantities 2, 0 and 5, all of the right size, it is [0, 2],
  // and those rows are numbered 1 and 2 on screen.
  const listed = fates.flatMap((_fate, at) => (isListed(at) ? [at] : []))
  // Rows of another size are worth a warning only when something was sold in them.
  const excluded = fates.filter((fate, at) => fate === 'otherSize' && (edits.quantities.get(at) ?? 0) > 0).length
  // Counts entries below 1 in the map itself, so a row with no entry adds nothing.
  const hidden = [...edits.quantities.values()].filter((quantity) => quantity < 1).length
  const sum = (figure: 'opening' | 'quantity' | 'total') => sold.reduce((all, row) => all + row[figure], 0)
  // What was there to sell less what was sold: a total of 30 with 12 sold closes at 18. Below
  // zero, the figure is shown in the error colour.
  const closing = sum('total') - sum('quantity')
  // With nothing listed and nothing added, the note takes the place of the whole section, strips
  // and grand total included.
  if (listed.length + edits.added.length === 0) {
    return <ListNote text={t.noSoldItems} />
  }
  return (
    <section className={styles.items}>
      {excluded > 0 && (
        <Strip tone="warn" icon={<WarningIcon />}>
          {t.excludedItems(excluded, size)}
        </Strip>
      )}
      {hidden > 0 && (
        <Strip tone="plain" icon={<HiddenIcon />}>
          {t.hiddenRows(hidden)}
        </Strip>
      )}
      <h2>{t.saleItems(sold.length)}</h2>
      {listed.map((at, place) => (
        <SaleRow key={at} state={state} at={at} number={place + 1} />
      ))}
      <StillRows ids={edits.added.map(({ client_row_id }) => client_row_id)}>
        {edits.added.map((item, place) => (
          <AddedRow key={item.client_row_id} state={state} item={item} number={listed.length + place + 1} />
        ))}
      </StillRows>
      <TotalCard label={t.grandTotal} amount={formatExactRupees(state.total)} testId="confirm-total">
        <div className={styles.figures}>
          <Stat as="inline" label={t.open} value={`${sum('opening')}`} />
          <Stat as="inline" label={t.sale} value={`${sum('quantity')}`} />
          <Stat as="inline" label={t.close} value={`${closing}`} tone={closing < 0 ? 'var(--error)' : undefined} />
        </div>
      </TotalCard>
    </section>
  )
})
