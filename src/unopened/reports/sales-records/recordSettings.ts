import { asNumber, asText } from '#core/json/convert.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { formatCompact, lakhs } from '#core/money/compactRupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import { dayOf } from '#core/time/readTime.ts'

const USUAL_PATH = '/api/sales/daily-records'

export type RecordSettings = ReturnType<typeof readRecordSettings>

/** How the server wants its list of sales: under which key each thing stands in a record, and what can be done. */
export function readRecordSettings(json: JsonObject) {
  const fields = new JsonFields(json)
  const key = (name: string, usual: string) => fields.anyText(`item_${name}`) || usual
  const path = fields.anyText('approve_endpoint') ?? ''
  return {
    id: key('id', 'id'),
    status: key('status', 'status'),
    title: key('title', 'shop_name'),
    subtitle: key('subtitle', 'salesman_name'),
    amount: key('amount', 'total_sales_amount'),
    items: key('items', 'total_items'),
    date: key('date', 'record_date'),
    showApprove: json.show_approve === true,
    showPaymentSplit: json.show_payment_split === true,
    // The sign-in goes with each decision: to no other place, and to no other part of this server.
    path: /^\/api(?:\/[\w-]+)+$/.test(path) ? path : USUAL_PATH,
  }
}

/** One record under these settings. */
export function readRecord(json: JsonObject, settings: RecordSettings) {
  const text = (name: string) => asText(json[name])?.trim() ?? ''
  const date = text(settings.date)
  const day = dayOf(date)
  const amounts = { Cash: 'cash', UPI: 'upi', Card: 'card', Credit: 'credit' }
  const paid = Object.entries(amounts).map(
    ([label, name]) => [label, asNumber(json[`total_${name}_amount`]) ?? 0] as const,
  )
  return {
    id: text(settings.id),
    status: text(settings.status) || 'pending',
    title: text(settings.title),
    subtitle: text(settings.subtitle),
    amount: asNumber(json[settings.amount]) ?? 0,
    items: text(settings.items) || '0',
    date: day ? formatDate(day, 'dd/MM/yyyy') : date,
    paid: settings.showPaymentSplit ? paid.filter(([, rupees]) => rupees > 0) : [],
  }
}

/** "₹2.5L", "₹45,678", "₹1,000" */
export const formatRecordAmount = (rupees: number): string => `₹${formatCompact(rupees, [lakhs(1)])}`

const LABELS: Readonly<Record<string, readonly [label: string, like: string]>> = {
  approved: ['मंज़ूर', 'approved'],
  completed: ['पूरा', 'approved'],
  pending: ['मंज़ूरी बाक़ी', 'pending'],
  submitted: ['भेजा गया', 'pending'],
  rejected: ['वापस भेजा', 'rejected'],
  cancelled: ['रद्द', 'rejected'],
}

/** Its name, and the status whose colours it has. */
export const recordStatus = (status: string): readonly [label: string, like: string] =>
  LABELS[status.toLowerCase()] ?? [status, '']
