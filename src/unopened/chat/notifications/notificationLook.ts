import {
  type BellIcon,
  MegaphoneIcon,
  MoneyIcon,
  NotificationsIcon,
  SaleIcon,
  ShieldIcon,
  StockIcon,
  TickedLinesIcon,
  WalletIcon,
  WarehouseIcon,
  WarningIcon,
} from '#kit/icons.ts'

interface NotificationLook {
  readonly Icon: typeof BellIcon
  readonly colour: string
}

const LOOKS: readonly (readonly [RegExp, typeof BellIcon, string])[] = [
  [/stock|out_of/, StockIcon, 'var(--orange)'],
  [/sale/, SaleIcon, 'var(--green)'],
  [/cash|collection/, WalletIcon, 'var(--blue)'],
  [/inventory/, WarehouseIcon, 'var(--indigo)'],
  [/finance|payment|expense/, MoneyIcon, 'var(--accent)'],
  [/security|theft/, ShieldIcon, 'var(--red)'],
  [/audit/, TickedLinesIcon, 'var(--violet-live)'],
  [/alert|warning/, WarningIcon, 'var(--orange)'],
  [/^(system|general)$/, MegaphoneIcon, 'var(--ink-soft)'],
]

/** What a type of notification is known by. */
export function notificationLook(type: string): NotificationLook {
  const [, Icon = NotificationsIcon, colour = 'var(--ink-soft)'] =
    LOOKS.find(([rule]) => rule.test(type.toLowerCase())) ?? []
  return { Icon, colour }
}

/** Letters in that colour, or under white ones: as it is, it is too pale to be read. */
export const readable = (colour: string) => `color-mix(in srgb, ${colour} 45%, var(--ink))`
export const tint = (colour: string) => `color-mix(in srgb, ${colour} 12%, var(--surface))`
