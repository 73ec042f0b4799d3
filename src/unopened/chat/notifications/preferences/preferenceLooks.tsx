/*
 * Gives channels and categories of notifications their names, icons and colours, and works out by
 * which channels a category is heard. The two lists are the base: a page that maps over them gets
 * their order, and the functions look their answers up in them. A category's key does double duty,
 * as it finds the look here and the category's switch in the stored preferences.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import {
  AppsIcon,
  BellIcon,
  CartIcon,
  ChatIcon,
  MailIcon,
  MoneyIcon,
  PaperIcon,
  PhoneIcon,
  SettingsIcon,
  ShieldIcon,
  StockIcon,
} from '#kit/icons.ts'
import type { Channel, NotificationPreferences } from '#unopened/chat/notifications/NotificationPreferences.ts'
import { tint } from '../notificationLook.ts'

type Icon = typeof BellIcon

/**
 * How one channel is shown. `channel` is the name it has in the preferences, so it can be used to
 * read or change the switch there.
 */
interface ChannelLook {
  readonly channel: Channel
  readonly short: string
  readonly sub: string
  readonly Icon: Icon
  readonly colour: string
}

export const CHANNELS: readonly ChannelLook[] = [
  {
    channel: 'inApp',
    short: 'In-App',
    sub: 'Show notifications within the app',
    Icon: AppsIcon,
    colour: 'var(--orange)',
  },
  {
    channel: 'push',
    short: 'Push',
    sub: 'Receive push alerts on this device',
    Icon: BellIcon,
    colour: 'var(--accent)',
  },
  {
    channel: 'email',
    short: 'Email',
    sub: 'Receive important updates via email',
    Icon: MailIcon,
    colour: 'var(--blue)',
  },
  { channel: 'sms', short: 'SMS', sub: 'Receive urgent alerts via SMS', Icon: ChatIcon, colour: 'var(--green)' },
  {
    channel: 'whatsapp',
    short: 'WhatsApp',
    sub: 'Receive updates via WhatsApp',
    Icon: PhoneIcon,
    colour: 'var(--green-live)',
  },
]

export interface CategoryLook {
  /**
   * Also the name under which `channelsOf` looks into the preferences' categories, so it can't be
   * changed for looks alone; `name` can.
   */
  readonly key: string
  readonly name: string
  readonly sub: string
  readonly Icon: Icon
  readonly colour: string
}

/**
 * The key "theft" is shown as "Security". Code that compares keys has to use "theft".
 */
export const CATEGORIES: readonly CategoryLook[] = [
  { key: 'sales', name: 'Sales', sub: 'Daily sales, transactions', Icon: CartIcon, colour: 'var(--green-live)' },
  {
    key: 'inventory',
    name: 'Inventory',
    sub: 'Stock alerts, low inventory',
    Icon: StockIcon,
    colour: 'var(--accent)',
  },
  { key: 'finance', name: 'Finance', sub: 'Cash management, expenses', Icon: MoneyIcon, colour: 'var(--orange)' },
  { key: 'audit', name: 'Audit', sub: 'Compliance, reports', Icon: PaperIcon, colour: 'var(--purple)' },
  { key: 'theft', name: 'Security', sub: 'Security alerts, theft detection', Icon: ShieldIcon, colour: 'var(--red)' },
  {
    key: 'system',
    name: 'System',
    sub: 'App updates, maintenance',
    Icon: SettingsIcon,
    colour: 'var(--ink-soft)',
  },
]

/** Of a reminder. */
export function reminderLook(category: string): Pick<CategoryLook, 'Icon' | 'colour'> {
  // Reminders name their categories differently: "security" takes the shield of "theft", while
  // "theft" and "audit" are turned into a key that no entry has and so get the bell, as an unknown
  // category does. "sales" passes unchanged and gets the cart.
  const key = category === 'security' ? 'theft' : category === 'theft' || category === 'audit' ? '' : category
  return CATEGORIES.find((one) => one.key === key) ?? { Icon: BellIcon, colour: 'var(--accent)' }
}

export const Tile = ({ Icon, colour }: { Icon: Icon; colour: string }) => (
  <IconBox icon={<Icon />} tone={colour} fill={tint(colour)} />
)

/** By which channels a category is heard. The server keeps nothing of its own for audits and security. */
export function channelsOf({ channels, categories }: NotificationPreferences, key: string): ReadonlySet<Channel> {
  // The same two channels whatever the switches say, so this has to come before the lookup below.
  if (key === 'audit' || key === 'theft') return new Set(['inApp', 'push'])
  // Both must be on, the channel and the category. With email on, SMS off and `sales` true, email
  // is in the set and SMS isn't. A category that the record doesn't name counts as off, because
  // only true passes.
  return new Set(CHANNELS.map(({ channel }) => channel).filter((one) => channels[one] && categories[key] === true))
}
