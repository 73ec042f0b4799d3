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
  [/stock|out_of/, StockIcon, '#ff9500'],
  [/sale/, SaleIcon, '#34c759'],
  [/cash|collection/, WalletIcon, '#007aff'],
  [/inventory/, WarehouseIcon, '#5856d6'],
  [/finance|payment|expense/, MoneyIcon, '#5ac8fa'],
  [/security|theft/, ShieldIcon, '#ff3b30'],
  [/audit/, TickedLinesIcon, '#af52de'],
  [/alert|warning/, WarningIcon, '#ff9500'],
  [/^(system|general)$/, MegaphoneIcon, '#8e8e93'],
]

/** What a type of notification is known by. */
export function notificationLook(type: string): NotificationLook {
  const [, Icon = NotificationsIcon, colour = '#8e8e93'] = LOOKS.find(([rule]) => rule.test(type.toLowerCase())) ?? []
  return { Icon, colour }
}

/** Letters in that colour, or under white ones: as it is, it is too pale to be read. */
export const readable = (colour: string) => `color-mix(in srgb, ${colour} 45%, var(--ink))`
export const tint = (colour: string) => `color-mix(in srgb, ${colour} 12%, var(--surface))`
