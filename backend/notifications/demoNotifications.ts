/*
 * Makes up the notifications with which each person starts. A fixed set of stories is repeated
 * until the person's count is reached, and the times are spread backwards over ten days from the
 * moment given. The owner of the first shop's firm gets a long list, mostly unread, and everybody
 * else a short one. The result is not strictly in order of time, because one entry is moved to a
 * fixed hour of the night, so readers have to sort it.
 */
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { Notification } from './Notifications.ts'

/**
 * A story may leave out message and priority, which are filled in later. Its id, time and read
 * mark belong to the single notification, as one story can be told several times.
 */
type Story = Partial<Omit<Notification, 'id' | 'is_read' | 'created_at'>> & Pick<Notification, 'type' | 'title'>

/**
 * The two ids tie a story to a sale and a transfer. There are 24 stories and their order counts: a
 * list of 20 stops before the last four, so payment due, new prices, the theft alert and the
 * licence reach the long list alone.
 */
const stories = (sale: string, transfer: string): readonly Story[] => [
  {
    type: 'stock_transfer_pending',
    category: 'inventory',
    title: 'Transfer waits for approval',
    message: 'TR-106: 18 bottles for Balaji Wines Main Road wait for your approval.',
    priority: 'high',
    metadata: { transfer_id: transfer, bottles: 18 },
  },
  {
    type: 'low_stock_alert',
    category: 'inventory',
    title: '6 bottles are nearly gone',
    message: 'Old Fort - 750ml, River Gold - 180ml, +4 more • 12 low → Tap to view',
    action_url: '/inventory',
    priority: 'urgent',
  },
  {
    type: 'deposit_rejected',
    category: 'finance',
    title: 'Deposit rejected',
    message: 'Deposit rejected - slip not readable',
    priority: 'high',
    metadata: { amount: 5000, reviewed_by: 'Vikram Rao' },
  },
  {
    type: 'sale_submitted',
    category: 'sales',
    title: 'Sale from Main Road',
    message: 'Imran Shaikh has sent the sale of yesterday. It waits for approval.',
    data: JSON.stringify({ record_id: sale, entered_by: 'Imran Shaikh' }),
  },
  { type: 'sale_approved', category: 'sales', title: 'Sale approved', message: 'Vikram Rao has approved the sale.' },
  {
    type: 'sale_rejected',
    category: 'sales',
    title: 'Sale rejected',
    message: 'The desk has sent the sale back: page 2 is missing.',
    priority: 'high',
  },
  {
    type: 'inventory_health',
    category: 'inventory',
    title: 'Stock checked',
    message: 'Coral Bay - 750ml, White Lotus - 375ml → Tap to check',
  },
  { type: 'low_stock', title: 'Golden Lotus runs low', message: 'Golden Lotus - 180ml' },
  {
    type: 'out_of_stock',
    category: 'inventory',
    title: 'Sold out',
    message: 'Temple Bell - 90 ml',
    priority: 'urgent',
  },
  {
    type: 'stock_transfer_approved',
    category: 'inventory',
    title: 'Transfer approved',
    message: 'TR-103 has left Balaji Wines Main Road.',
  },
  {
    type: 'stock_transfer_rejected',
    category: 'inventory',
    title: 'Transfer rejected',
    message: 'TR-102: We have enough.',
  },
  {
    type: 'completeness_gap',
    category: 'audit',
    title: 'A paper is missing',
    message: 'The bank slip of yesterday is not there yet.',
  },
  {
    type: 'app_update',
    category: 'system',
    title: 'Brevanto 2.2.83',
    message: 'This version is ready.',
    priority: 'low',
    data: '{"target_version":"2.2.83"}',
  },
  {
    type: 'app_update',
    category: 'system',
    title: 'Brevanto 2.3.0',
    message: 'A newer version is ready.',
    metadata: { target_version: '2.3.0' },
  },
  { type: 'chat_message', category: 'system', title: 'Vikram Rao', message: 'कल 20 पेटी और आएगी' },
  { type: 'chat', title: 'Kiran Gowda', message: 'ಅಂಗಡಿ ತೆರೆದಿದೆ' },
  { type: 'general', category: 'system', title: 'Dry day on Friday', message: 'All shops stay closed.' },
  { type: 'system', category: 'system', title: 'Server work', message: 'Tonight from 2:00 to 2:15.', priority: 'low' },
  { type: 'sales', category: 'sales', title: 'A good week', message: 'Sales are 12 % above last week.' },
  { type: 'cash', category: 'finance', title: 'Cash in hand', message: 'Suresh Yadav holds ₹26,500.' },
  { type: 'finance', category: 'finance', title: 'Payment due', message: 'Deccan Beverages: ₹8,42,350 by Monday.' },
  { type: 'inventory', category: 'inventory', title: 'New prices', message: '14 prices have changed.' },
  {
    type: 'theft_alert',
    category: 'theft',
    title: 'Unusual shortage',
    message: 'Main Road: 9 bottles less than were counted.',
    priority: 'urgent',
  },
  { type: 'licence_renewal', category: 'licence', title: 'Licence ends soon', message: 'Renew it within 30 days.' },
]

const HOUR_MS = 3_600_000
const DAYS = 10
/**
 * Of the owner's 130 notifications 100 are unread. Other people get 20.
 */
const [OWNERS, OWNERS_UNREAD, OTHERS] = [130, 100, 20]

/** Of the last ten days. The owner hears of everything. */
export function demoNotifications({ id: of, role, tenantId }: Person, world: World, now: Date): Notification[] {
  // The first shop of the person's firm, which may be missing for a firm without shops.
  const shop = world.get(Shops).all.find((one) => one.tenantId === tenantId)
  const told = stories(demoId(`sale of ${shop?.id} 1 days ago`), demoId('transfer 0'))
  // The role alone is not enough: the owner of another firm gets the short list like everybody
  // else.
  const isFirstOwner = role === 'owner' && shop === world.get(Shops).all[0]
  const count = isFirstOwner ? OWNERS : OTHERS
  // Two in the morning of yesterday's business day. The offset is written out, so the server's own
  // time zone plays no part.
  const lastNight = new Date(`${addDays(businessToday(now), -1)}T02:00:00+05:30`)
  return Array.from({ length: count }, (_, at) => {
    // Entry 17 is in both the long and the short list. It tells the "system" story and keeps its
    // type and low priority, but gets its own title, message and time.
    const isOfNight = at === 17
    // Entry 0 is one second old, so nothing lies in the future. With 20 entries the step is 240 /
    // 20 = 12 hours, with 130 it is about 111 minutes, and the oldest stays within ten days.
    const time = isOfNight ? lastNight : new Date(now.getTime() - (at * DAYS * 24 * HOUR_MS) / count - 1000)
    // Spreads the read ones evenly instead of putting them in one block. Of the first 13 entries,
    // 1, 5 and 9 are read, as 100, 500 % 130 = 110 and 900 % 130 = 120 are not below 100. That
    // makes 10 unread of 13, and so 100 of 130. For others the first five are unread.
    const isUnread = isFirstOwner ? (at * OWNERS_UNREAD) % OWNERS < OWNERS_UNREAD : at < 5
    return {
      message: '',
      priority: 'normal',
      ...told[at % told.length]!,
      ...(isOfNight && { title: 'The night count is there', message: 'It came at 2 in the morning.' }),
      id: demoId(`notification ${at} of ${of}`),
      created_at: time.toISOString(),
      is_read: !isUnread,
    }
  })
}

/** He hears by SMS too, and gets everything else once a week. */
export const ownersPreferences = {
  channels: { in_app: true, push: true, email: false, sms: true, whatsapp: false },
  alert_types: { low_stock: true, cash_shortage: true, sales_target: false, price_change: false, gst_due: true },
  minimum_severity: 'warning',
  digest_mode: true,
  digest_frequency: 'weekly',
}
