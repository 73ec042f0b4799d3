/*
 * Lays out sale cards, totals, a date row and chat composers with made-up figures, so that their
 * looks can be compared. The sheets go through `readDailySalesRecord` and `sumOfRecords` like
 * those in the tests, so the cards get records of the real shape. The tap handlers do nothing.
 */
import { SaleDateCard } from '#classic/kit/sales/SaleDateCard.tsx'
import { SaleSizeChips } from '#classic/kit/sales/SaleSizeChips.tsx'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { sumOfRecords } from '#data/sales/sales/dayTotals.ts'
import { SaleChatComposer } from '../chat/composer/SaleChatComposer.tsx'
import { DeclDateRow } from './DeclDateRow.tsx'
import { SaleTotals } from './SaleTotals.tsx'
import { V2DinJodCard } from './V2DinJodCard.tsx'
import { V2ParchaCard } from './V2ParchaCard.tsx'

const day = addDays(phoneToday(), -1)
/**
 * `json` is spread last, so what a caller gives wins over the figures here. The status serves as
 * the id, and so as the React key below: each status may occur just once.
 */
const sheet = (json: JsonObject) =>
  readDailySalesRecord(
    new JsonFields({
      id: `${json.status}`,
      record_date: day,
      total_cash_amount: 1_23_622.5,
      total_upi_amount: 15_748,
      total_credit_amount: 1240,
      ...json,
    }),
  )
/**
 * The four statuses that `V2ParchaCard` has a title for, and `hold`, for which it lists none.
 */
const records = ['pending', 'approved', 'rejected', 'draft', 'hold'].map((status) =>
  sheet({ status, total_sales_amount: 12_34_567.5, sold_items: 64, bottles: 213 }),
)
const totals = sumOfRecords(records)
/**
 * `as const` keeps the labels literal; as plain strings they would not fit the labels the day card
 * looks up. The quantities come to the 786 given as `totalQty`: 680 + 19 + 56 + 31.
 */
const byCategory = [
  { label: 'बीयर', amount: 1_13_780, qty: 680 },
  { label: 'अंग्रेज़ी', amount: 15_748, qty: 19 },
  { label: 'देशी', amount: 3937, qty: 56 },
  { label: 'बाक़ी', amount: 5906, qty: 31 },
] as const

/**
 * The first day card has all five sheets and the categories, the second only the approved sheet,
 * which is what `slice(1, 2)` leaves.
 */
export default function SalesGallery() {
  return (
    <div style={{ padding: 12 }}>
      <V2DinJodCard hisaab={{ day, records, totals: { ...totals, totalQty: 786, byCategory } }} />
      <V2DinJodCard hisaab={{ day, records: records.slice(1, 2), totals: sumOfRecords(records.slice(1, 2)) }} />
      {records.map((record) => (
        <V2ParchaCard key={record.id} record={record} />
      ))}
      <SaleTotals lines={records.map(() => ({ quantity: 4, amount: 1250.5 }))} />
      <SaleTotals chosen lines={[{ quantity: 1, amount: -500 }]} />
      <DeclDateRow date="14 जनवरी 2026" note="इस दिन का पर्चा अभी मंज़ूर नहीं हुआ है" onChange={() => {}} />
      <div data-look="older">
        <SaleDateCard day={day} onTap={() => {}} />
        <SaleSizeChips value="750ML" onPick={() => {}} />
      </div>
      {['', 'आज का माल आ गया है\nबिल साथ में है\nगिनती कर ली है'].map((text) => (
        <SaleChatComposer
          key={text}
          text={text}
          onWrite={() => {}}
          hint="संदेश लिखें"
          sendLabel="भेजें"
          onSend={() => {}}
          busy={false}
          attach={{ label: 'जोड़ें', onTap: () => {} }}
          camera={{ label: 'फ़ोटो लें', onTap: () => {} }}
        />
      ))}
    </div>
  )
}
