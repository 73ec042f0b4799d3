/** What a setting may be. Its key, its range and what it means stand in one row. */
export interface SettingSpec {
  /**
   * 'integer' refuses fractions and 'number' takes them; 'intList' is a list of whole numbers.
   */
  readonly type: 'boolean' | 'integer' | 'number' | 'text' | 'intList'
  /**
   * Nothing here runs a default through `checkedSetting`, so a new row has to keep its default
   * within its own limits.
   */
  readonly default: SettingValue
  /**
   * Both bounds are inclusive. For an 'intList' they hold for each item, not for the length; for
   * 'boolean' and 'text' they have no effect.
   */
  readonly min?: number
  readonly max?: number
  /**
   * Narrows the type further to listed values. A list of one pins the setting:
   * `precheck.one_call_per_photo` accepts true and refuses false. It isn't consulted for an
   * 'intList'.
   */
  readonly allowed?: readonly SettingValue[]
  /**
   * For whoever reads the table; the check doesn't use it.
   */
  readonly note?: string
}
export type SettingValue = boolean | number | string | readonly number[]

/** The settings that the server may change, with what holds until it does. */
export const kSettingsByKey = {
  'scanner.mode': {
    type: 'text',
    default: 'full',
    allowed: ['full', 'base_with_filter'],
    note: 'ML Kit mode. BASE (no filter) is never allowed.',
  },
  'scanner.page_limit.stock_setup': {
    type: 'integer',
    default: 5,
    min: 1,
    max: 5,
    note: 'pages per scanner session for one size sheet (server takes at most 5 per request)',
  },
  'scanner.page_limit.sale_tray': {
    type: 'integer',
    default: 1,
    min: 1,
    max: 5,
    note: 'pages per scanner session in the sale tray',
  },
  'camera.shake_max': {
    type: 'number',
    default: 0.32,
    min: 0.15,
    max: 1,
    note: 'above this the guided camera says «the phone moved» and does not keep the photo; 1.0 = off',
  },
  'camera.shake_max_sharp': {
    type: 'number',
    default: 0.45,
    min: 0.15,
    max: 1,
    note: 'the same limit for a photo taken while the live meter had the page locked sharp',
  },
  'camera.same_view_max': {
    type: 'number',
    default: 10,
    min: 0,
    max: 80,
    note: 'after a kept page the guided camera takes the next one by itself only when the view has changed by more than this (0-255 grey levels); 0 = off',
  },
  'camera.max_pages': {
    type: 'integer',
    default: 10,
    min: 1,
    max: 20,
    note: 'pages the guided camera takes in one go before it hands them to the tray',
  },
  'scanner.page_limit.sale_tray_many': {
    type: 'integer',
    default: 10,
    min: 1,
    max: 10,
    note: 'pages one scanner session may add to the sale tray (retake is always 1)',
  },
  'scanner.gallery_import': {
    type: 'boolean',
    default: true,
    note: 'stock setup: may pick an OKEN/ACE page from the gallery (it is cropped again)',
  },
  'scanner.gallery_import.sale_tray': {
    type: 'boolean',
    default: false,
    note: 'sale tray: gallery import (lead 18-Oct: camera only)',
  },
  'image.long_side_min_px': { type: 'integer', default: 2400, min: 1600, max: 3000 },
  'image.long_side_max_px': { type: 'integer', default: 3000, min: 1600, max: 3000 },
  'image.jpeg_quality': { type: 'integer', default: 85, min: 60, max: 95 },
  'image.max_bytes': { type: 'integer', default: 2097152, min: 524288, max: 10485760 },
  'image.filter_default': {
    type: 'text',
    default: 'auto',
    allowed: ['auto', 'grayscale'],
    note: 'ML Kit has no API to preselect a filter; recorded for the server, see the difference list',
  },
  'image.allow_binarised': {
    type: 'boolean',
    default: false,
    note: 'false = a page that comes back black-and-white is held with «रंगीन filter से दोबारा»',
  },
  'upload.stock_setup.max_pages_per_request': { type: 'integer', default: 5, min: 1, max: 5 },
  'upload.poll_seconds': { type: 'integer', default: 3, min: 1, max: 30 },
  'upload.retry_backoff_s': { type: 'intList', default: [5, 30, 120], min: 1, max: 3600 },
  'upload.client_timeout_s': { type: 'integer', default: 60, min: 10, max: 300 },
  'precheck.timeout_ms': { type: 'integer', default: 15000, min: 1000, max: 30000 },
  'precheck.max_bytes': { type: 'integer', default: 15728640, min: 1048576, max: 15728640 },
  'precheck.one_call_per_photo': {
    type: 'boolean',
    default: true,
    allowed: [true],
    note: 'every call is a paid page: only true is accepted',
  },
  'precheck.show_desk_only': {
    type: 'boolean',
    default: false,
    allowed: [false],
    note: 'desk_only is never shown to the shop: only false is accepted',
  },
} as const satisfies Record<string, SettingSpec>

/**
 * `as const` keeps each row's literal `type`, which `SettingOf` needs to tell the kinds apart.
 */
type Specs = typeof kSettingsByKey
export type SettingKey = keyof Specs
/** The settings of one kind: `SettingOf<'boolean'>`. */
export type SettingOf<Type extends SettingSpec['type']> = {
  /**
   * A key of another kind maps to `never`, which vanishes from the union when the mapped type is
   * indexed. So `SettingOf<'intList'>` comes down to 'upload.retry_backoff_s'.
   */
  [Key in SettingKey]: Specs[Key]['type'] extends Type ? Key : never
}[SettingKey]

/**
 * Looks at own keys, so an inherited name such as 'constructor' isn't taken for a setting.
 */
export const isSettingKey = (key: string): key is SettingKey => Object.hasOwn(kSettingsByKey, key)

/**
 * The longest 'intList' that is accepted; eleven items refuse the whole list.
 */
const MOST_ITEMS = 10

/** The value as it may be used, or nothing when it breaks its row. */
export function checkedSetting(spec: SettingSpec, value: unknown): SettingValue | undefined {
  // A missing bound becomes infinite, so one comparison serves rows with and without limits.
  const { type, min = -Infinity, max = Infinity, allowed } = spec
  // Nothing is converted: the string '5' is refused, and NaN fails both comparisons.
  const isInRange = (number: unknown) => typeof number === 'number' && number >= min && number <= max
  const isWhole = (number: unknown) => Number.isInteger(number) && isInRange(number)
  if (type === 'intList') {
    // One bad item refuses the list: with a maximum of 3600, [5, 30, 4000] is dropped whole and
    // not shortened. An empty list is refused too.
    const isGood = Array.isArray(value) && value.length > 0 && value.length <= MOST_ITEMS && value.every(isWhole)
    return isGood ? value : undefined
  }
  // All four tests are worked out, but just the one named by `type` is read below.
  const fits = {
    boolean: typeof value === 'boolean',
    text: typeof value === 'string',
    integer: isWhole(value),
    number: isInRange(value),
  }
  const known = value as SettingValue
  // Both the type and the listed values must fit. For `image.filter_default`, 'sepia' is a text
  // but isn't listed, so the answer is undefined; `camera.shake_max` at 0.1 already fails its
  // minimum of 0.15.
  return fits[type] && (allowed?.includes(known) ?? true) ? known : undefined
}
