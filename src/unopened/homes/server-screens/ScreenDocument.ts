/*
 * Turns the server's raw JSON into the typed, read-only document from which screens, tabs and
 * sheets are drawn. `readScreenDocument` wraps the JSON in `JsonFields` and hands each section to
 * a small reader; widgets and tabs call their own reader again for their children. Missing values
 * get defaults here, so users of the result need few checks of their own. A value of the wrong
 * kind throws instead, and `SDUIService` catches that and falls back to its stored copy or the
 * built-in tabs.
 */
import { textOnly } from '#core/json/convert.ts'
import { JsonFields, type JsonObject, type Read } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'
import { DEFAULT_THEME, type ThemeConfig } from '#unopened/people/settings/ThemeProvider.ts'

/** What a tap does. */
export interface SDUIAction {
  readonly type: string
  readonly route?: string | undefined
  readonly api?: string | undefined
  readonly sheet?: string | undefined
  readonly args: JsonObject
}

/** From where a node has its figures. */
export interface SDUIAPIBinding {
  readonly endpoint: string
  /**
   * Compared as written with "POST" by `SDUIDataFetcher`; any other word is sent as a GET.
   */
  readonly method: string
  /** A way into the answer: "summary.total". */
  readonly field?: string | undefined
  /**
   * At 0, also the default, the fetcher neither stores the answer nor takes a stored one as fresh.
   */
  readonly cacheMinutes: number
}

/** Who sees it. */
export interface SDUICondition {
  /**
   * Empty lets every role in. `SDUIProvider` compares with a trimmed, lower-case role, so the
   * names here have to be in lower case.
   */
  readonly roles: readonly string[]
  /**
   * Checked after `roles`: a role that is in both lists is kept out.
   */
  readonly notRoles: readonly string[]
  /**
   * A flag that the document doesn't list counts as off.
   */
  readonly feature?: string | undefined
  /**
   * Inclusive: 120 lets build 120 in. If the app's own build is unknown, any minimum hides the
   * node.
   */
  readonly minBuild?: number | undefined
}

export interface SDUIWidget {
  /**
   * The key into the registry of views; a type that isn't registered there draws nothing.
   */
  readonly type: string
  /**
   * Forms the React key together with the type. Changing it on the server remounts the node, and
   * what was typed there is lost.
   */
  readonly id?: string | undefined
  /**
   * Handed over as it came: only that it is an object has been checked, so each view must check
   * what it takes out.
   */
  readonly props: JsonObject
  readonly api?: SDUIAPIBinding | undefined
  readonly action?: SDUIAction | undefined
  readonly children: readonly SDUIWidget[]
  readonly conditions?: SDUICondition | undefined
}

export interface NavItem {
  readonly id: string
  readonly label: string
  readonly icon: string
  readonly activeIcon?: string | undefined
  readonly screen?: string | undefined
  readonly children: readonly NavItem[]
  readonly conditions?: SDUICondition | undefined
}

/** The pages, tabs and sheets that the server describes. */
export interface AppConfigResponse {
  readonly theme: ThemeConfig
  readonly announcement?: AnnouncementConfig | undefined
  readonly banners: readonly BannerConfig[]
  readonly navigation: { readonly bottomNav: readonly NavItem[] }
  readonly screens: ReadonlyMap<string, SDUIWidget>
  readonly sheets: ReadonlyMap<string, SDUIWidget>
  readonly featureFlags: ReadonlyMap<string, boolean>
  readonly homeShortcuts: readonly HomeShortcut[]
}

/**
 * These three types follow from their readers, so a field added to a reader appears here by
 * itself. Annotating a reader with its own type would make the two circular.
 */
export type AnnouncementConfig = Readonly<ReturnType<typeof readAnnouncement>>
export type BannerConfig = Readonly<ReturnType<typeof readBanner>>
export type HomeShortcut = Readonly<ReturnType<typeof readShortcut>>

/** Throws `WrongJson` at one value of another kind: half a page would show half the truth. */
export function readScreenDocument(json: unknown): AppConfigResponse {
  // The readers below are constants, so this can't be called before the module has been evaluated.
  // `SDUIService` calls it while loading, which an import cycle back to that module could break.
  const document = new JsonFields(json)
  check(document, 'text', 'config_version generated_at')
  // This section and the next two are read only for their checks and their results dropped, yet
  // one wrong value in them rejects the whole document.
  document.object('app', (app) => {
    check(app, 'text', 'latest_version min_required_version update_url maintenance_message')
    check(app, 'flag', 'force_update maintenance_mode')
  })
  document.object('help', (help) => {
    check(help, 'flag', 'enabled chat_enabled')
    check(help, 'text', 'button_position button_icon button_color help_api phone_number whatsapp_number')
  })
  document.object('tracking', (tracking) => {
    check(tracking, 'flag', 'enabled track_screen_views track_user_actions track_api_latency')
    check(tracking, 'flag', 'track_errors track_location')
    check(tracking, 'integer', 'session_timeout_mins batch_size flush_interval_secs')
    check(tracking, 'text', 'events_api')
    textsIn(tracking, 'sensitive_fields')
  })
  // Flags are not checked by kind: only a literal `true` switches one on. From `{ a: true, b: 1,
  // c: "true" }` only `a` is on, and nothing throws.
  const flags = Object.entries(objectIn(document, 'feature_flags'))
  return {
    theme: document.object('theme', readTheme) ?? DEFAULT_THEME,
    announcement: document.object('announcement', readAnnouncement),
    banners: document.list('banners', readBanner),
    navigation: { bottomNav: document.object('navigation', (some) => some.list('bottom_nav', readNavItem)) ?? [] },
    screens: widgetsIn(document, 'screens'),
    sheets: widgetsIn(document, 'sheets'),
    featureFlags: new Map(flags.map(([name, value]) => [name, value === true])),
    homeShortcuts: document.list('home_shortcuts', readShortcut),
  }
}

export const readAction: Read<SDUIAction> = (action) => ({
  type: action.text('type') ?? '',
  route: action.text('route'),
  api: action.text('api'),
  sheet: action.text('sheet'),
  args: objectIn(action, 'args'),
})

const readBinding: Read<SDUIAPIBinding> = (binding) => {
  check(binding, 'integer', 'refresh_seconds')
  return {
    endpoint: binding.text('endpoint') ?? '',
    method: binding.text('method') ?? 'GET',
    field: binding.text('field'),
    cacheMinutes: binding.integer('cache_minutes') ?? 0,
  }
}

/**
 * `min_build` is taken as a raw value and judged by `readBuild`, so an odd one doesn't reject the
 * document as an odd role does.
 */
const readCondition: Read<SDUICondition> = (condition) => {
  check(condition, 'text', 'min_version')
  return {
    roles: textsIn(condition, 'roles'),
    notRoles: textsIn(condition, 'not_roles'),
    feature: condition.text('feature'),
    minBuild: readBuild(condition.value('min_build')),
  }
}

/**
 * Calls itself for the children, so one wrong value at any depth throws away the whole document
 * and not just its branch.
 */
const readWidget: Read<SDUIWidget> = (widget) => {
  objectIn(widget, 'style')
  objectIn(widget, 'data')
  return {
    type: widget.text('type') ?? 'unknown',
    id: widget.text('id'),
    props: objectIn(widget, 'props'),
    api: widget.object('api', readBinding),
    action: widget.object('action', readAction),
    children: widget.list('children', readWidget),
    conditions: widget.object('conditions', readCondition),
  }
}

const readNavItem: Read<NavItem> = (item) => {
  check(item, 'text', 'route badge_api badge_field')
  return {
    id: item.text('id') ?? '',
    label: item.text('label') ?? '',
    icon: item.text('icon') ?? '',
    activeIcon: item.text('active_icon'),
    screen: item.text('screen'),
    children: item.list('children', readNavItem),
    conditions: item.object('conditions', readCondition),
  }
}

const readTheme: Read<ThemeConfig> = (theme) => {
  check(theme, 'text', 'primary_light dark_card_color error_color success_color warning_color')
  check(theme, 'text', 'font_family heading_font logo_url')
  return {
    primaryColor: theme.text('primary_color') ?? DEFAULT_THEME.primaryColor,
    accentColor: theme.text('accent_color') ?? DEFAULT_THEME.accentColor,
    backgroundColor: theme.text('background_color') ?? DEFAULT_THEME.backgroundColor,
    surfaceColor: theme.text('surface_color') ?? DEFAULT_THEME.surfaceColor,
    darkMode: theme.flag('dark_mode') ?? false,
    customised: theme.flag('customised') ?? false,
  }
}

function readAnnouncement(announcement: JsonFields) {
  check(announcement, 'text', 'type body image_url show_until')
  // The action is read for its check alone; the result has no field for it.
  announcement.object('action', readAction)
  return {
    id: announcement.text('id') ?? '',
    title: announcement.text('title') ?? '',
    ...readColors(announcement),
    dismissible: announcement.flag('dismissible') ?? true,
  }
}

function readBanner(banner: JsonFields) {
  check(banner, 'text', 'image_url')
  return {
    id: banner.text('id') ?? '',
    title: banner.text('title') ?? '',
    subtitle: banner.text('subtitle'),
    ...readColors(banner),
    action: banner.object('action', readAction),
  }
}

const readColors = (fields: JsonFields) => ({
  bgColor: fields.text('bg_color') ?? '#0D47A1',
  textColor: fields.text('text_color') ?? '#FFFFFF',
})

const readShortcut = (shortcut: JsonFields) => ({
  title: shortcut.text('title') ?? '',
  icon: shortcut.text('icon') ?? 'circle',
  route: shortcut.text('route') ?? '',
})

/** Nothing is kept of these. */
function check(fields: JsonFields, kind: 'text' | 'flag' | 'integer', keys: string) {
  // Called for the throw, not the value. The names must be parted by exactly one space, as two
  // would ask for an empty key.
  for (const key of keys.split(' ')) fields[kind](key)
}

/**
 * Gives the raw object, or an empty one if the key is missing. What lies inside is not checked.
 */
const objectIn = (fields: JsonFields, key: string): JsonObject => fields.object(key, ({ json }) => json) ?? {}

/**
 * Each widget gets its place as a name, such as "screens.home". A `Map` also keeps an id like
 * "constructor" from finding something inherited.
 */
const widgetsIn = (document: JsonFields, key: string): ReadonlyMap<string, SDUIWidget> =>
  new Map(
    Object.entries(objectIn(document, key)).map(([id, widget]) => [
      id,
      readWidget(new JsonFields(widget, `${key}.${id}`)),
    ]),
  )

/** Only texts: a number among the roles would let nobody in, or everybody. */
function textsIn(fields: JsonFields, key: string): readonly string[] {
  const value = fields.value(key) ?? []
  // Whatever isn't a text drops out, and the shorter length gives it away: `["manager", 7]` leaves
  // one of two and throws. A missing or null list passes as empty.
  const texts = Array.isArray(value) ? value.flatMap((one) => textOnly(one) ?? []) : undefined
  if (!Array.isArray(value) || texts?.length !== value.length) throw new WrongJson(key, 'a list of texts', value)
  return texts
}

function readBuild(value: unknown): number | undefined {
  // Accepts whole numbers and texts of digits, with a sign or spaces around: " 42 " gives 42.
  // "4.2", null or `true` give undefined, which sets no minimum and so hides the node from nobody.
  const isWhole = typeof value === 'string' ? /^\s*[+-]?\d+\s*$/.test(value) : Number.isInteger(value)
  return isWhole ? Number(value) : undefined
}
