/**
 * Builds a set of server-described screens as plain data: nested nodes with a type, an id and
 * props, plus navigation, banners and sheets that refer to them by key. Small helpers make the
 * nodes, constants hold the pieces that stand on several pages, and `demoScreens` puts them
 * together. The outer object is new at each call, but the constants are made once and shared by
 * reference, so a piece has to be copied before it is changed, as `home` does with `sold`.
 */
type Json = Readonly<Record<string, unknown>>

const SUMMARY = '/api/sales/dashboard/summary'
/**
 * Holds no query of its own, because its users append theirs, beginning with "?".
 */
const SALES = '/api/sales/daily-sales'
const CASH = '/api/finance/cash'
/**
 * Offered by the date strips of the home and reports pages. The strip on the pieces page names no
 * options, so the case without them is covered too.
 */
const PERIODS = ['today', 'yesterday', '7d', '15d', '30d', 'this_month', 'last_month']
/**
 * Used under `not_roles`, so these are the roles from which a piece or a navigation entry is
 * withheld.
 */
const FIELD = ['salesman', 'executive']

/**
 * The route is passed on as it is. One under /sdui/ ends in a key of `screens`, such as `settings`
 * or `sales_pending`, so renaming a screen means changing these routes too; a `tel:` address goes
 * the same way.
 */
const goTo = (route: string) => ({ type: 'navigate', route })
/**
 * Five minutes is the default for the cache. `more` is spread last and could replace it, though
 * the list of sales to check writes its `api` out by hand to have 0.
 */
const get = (endpoint: string, more: Json = {}) => ({ endpoint, cache_minutes: 5, ...more })
/**
 * `props` stays nested, while `more` is spread beside `type` and `id`: that is the place for
 * `api`, `action`, `conditions` and `children`. Mixing up the two arguments puts a key on the
 * wrong level. node('profile_card', 'me') gives { type: 'profile_card', id: 'me', props: {} }.
 */
const node = (type: string, id: string, props: Json = {}, more: Json = {}) => ({ type, id, props, ...more })

/**
 * The pieces page shows it as it stands. The home page spreads it and its props into a copy with
 * the label 'SALES' and an `amount_format`, so other changes made here reach both pages.
 */
const sold = node(
  'summary_card',
  'sold',
  {
    label: "YESTERDAY'S SALE",
    amount_field: 'total_revenue',
    count_field: 'todays_sales.total_sales',
    count_label: 'sale sheets',
    status_field: 'my_status.status',
    progress_numerator_field: 'unique_products_sold',
    progress_denominator_field: 'total_stocked_products',
    progress_label: 'products sold',
    button_label: 'Enter sale',
    button_action: goTo('/sales/entry'),
  },
  { api: get(SUMMARY), action: goTo('/sales/history') },
)
/**
 * Reads the same summary as `sold`, from other fields. The odd page repeats it under the id
 * 'sound', as the one ordinary piece among unusual ones.
 */
const bought = node(
  'summary_card',
  'bought',
  {
    label: 'PURCHASES',
    icon: 'shopping_cart',
    icon_color: '#E53935',
    amount_field: 'purchase_amount',
    amount_format: 'indian',
    count_field: 'purchase_count',
    count_label: 'purchases',
  },
  { api: get(SUMMARY), action: goTo('/purchases/list') },
)
/**
 * Asks for pending sheets of 30 days, the same choice as the page that its action opens. Change
 * the status or the period in both places, or the card and the list will speak of different
 * sheets.
 */
const waiting = node(
  'pending_approvals',
  'waiting',
  {},
  {
    api: get(`${SALES}?status=pending&date_filter=30d`),
    action: goTo('/sdui/sales_pending'),
    conditions: { not_roles: FIELD },
  },
)
/**
 * Two different `field` keys are at work: the one given to `get` lies beside the endpoint and
 * names `team_status`, the one in the props names `members`.
 */
const team = node(
  'team_submission_tracker',
  'team',
  { field: 'members' },
  {
    api: get(SUMMARY, { field: 'team_status' }),
    conditions: { not_roles: FIELD },
  },
)
/**
 * The action of 'more' names its sheet by the key `help` under `sheets`, and the two have to stay
 * equal. The last child differs from its neighbours: it is a `report_card` without an action, and
 * its condition asks for a minimum build, written as text.
 */
const tiles = node(
  'action_tiles',
  'ways',
  {},
  {
    children: [
      node(
        'action_tile',
        'staff',
        { title: 'Team', subtitle: 'Who works here', icon: 'people' },
        { action: goTo('/staff') },
      ),
      node(
        'action_tile',
        'expenses',
        { title: 'Expenses', icon: 'payments', color: '#E53935' },
        { action: goTo('/expenses') },
      ),
      node('action_tile', 'more', { title: 'Help', icon: 'help' }, { action: { type: 'bottom_sheet', sheet: 'help' } }),
      node('report_card', 'later', { title: 'Newer apps only' }, { conditions: { min_build: '999999' } }),
    ],
  },
)
/**
 * `more` comes last and wins. The pieces page passes show_user_name: false and keeps the other
 * four switches and the action.
 */
const greeting = (more: Json = {}) =>
  node('greeting_header', 'greeting', {
    show_user_name: true,
    show_tagline: true,
    show_date_info: true,
    show_shop_name: true,
    show_settings: true,
    settings_action: goTo('/sdui/settings'),
    ...more,
  })
const closing = node('day_closing_card', 'closing', { label: 'DAY CLOSING', expense_button_color: '#0B6E69' })
/**
 * The title serves as the node's id as well, so two pages with one title would share an id. `more`
 * goes into the props after the defaults: the form for a new shop turns `pull_to_refresh` off with
 * it, and the home page adds `home_screen`.
 */
const page = (title: string, children: readonly Json[], more: Json = {}) =>
  node('scaffold', title, { title, pull_to_refresh: true, ...more }, { children })

/**
 * A bare list and not a node, because two parents take it as their children: the settings page and
 * the second tab on the pieces page. Its tiles cover several kinds of action: a route, a telephone
 * address, a modal with its texts under `args`, and a logout.
 */
const settings = [
  node('section_header', 'account', { title: 'Account' }),
  node('profile_card', 'me'),
  node(
    'settings_tile',
    'profile',
    { title: 'Profile', subtitle: 'Name and tag line', icon: 'person' },
    { action: goTo('/sdui/profile') },
  ),
  node(
    'settings_tile',
    'alerts',
    { title: 'Notifications', icon: 'notifications' },
    { action: goTo('/notifications') },
  ),
  node('settings_tile', 'call', { title: 'Call us', icon: 'phone' }, { action: goTo('tel:18001234567') }),
  node(
    'settings_tile',
    'news',
    { title: 'What is new', icon: 'info' },
    {
      action: { type: 'modal', args: { title: 'What is new', message: 'Pages that need no new version of the app.' } },
    },
  ),
  node('settings_tile', 'leave', { title: 'Logout', icon: 'logout', color: 'error' }, { action: { type: 'logout' } }),
]

/**
 * Stands on the reports page and on the pieces page. The first card has neither icon nor colour,
 * so both are optional in this data.
 */
const reports = node(
  'report_card_grid',
  'reports',
  {},
  {
    children: [
      node('report_card', 'purchases', { title: 'Purchases' }, { action: goTo('/purcha-report') }),
      node(
        'report_card',
        'register',
        { title: 'Monthly register', icon: 'description', color: '#2E7D32' },
        { action: goTo('/monthly-register') },
      ),
      node(
        'report_card',
        'matrix',
        { title: 'Money by month', icon: 'bar_chart', color: '#6A1B9A' },
        { action: goTo('/finance-matrix') },
      ),
    ],
  },
)
/**
 * Each bar takes its own field from one summary answer, so four bars need a single endpoint. The
 * bar for cards names no colour.
 */
const paid = node(
  'chart_widget',
  'paid',
  {
    title: 'How it was paid',
    bars: [
      { field: 'cash_amount', label: 'Cash', color: '#2E7D32' },
      { field: 'upi_amount', label: 'UPI', color: '#6A1B9A' },
      { field: 'card_amount', label: 'Card' },
      { field: 'credit_amount', label: 'On credit', color: '#E53935' },
    ],
  },
  { api: get(SUMMARY) },
)
/**
 * A function, since the pieces page shows the same sheets twice, as bars and as lines, and the two
 * charts need ids of their own. The colours follow the order of `y_fields`: cash is '#2E7D32' and
 * UPI is '#6A1B9A', as in `paid`. An entry added to one list needs its partner in the other.
 */
const byDay = (id: string, kind: string) =>
  node(
    'chart_widget',
    id,
    {
      title: 'Sheet by sheet',
      chart_type: kind,
      x_field: 'record_date',
      y_fields: ['total_cash_amount', 'total_upi_amount'],
      colors: ['#2E7D32', '#6A1B9A'],
    },
    { api: get(`${SALES}?page_size=14`) },
  )
/**
 * `more` reaches only the props, not the `api`. That is why the page of sales to check builds its
 * own node, with another query and no caching, instead of calling this.
 */
const records = (more: Json = {}) =>
  node('sales_record_list', 'records', { show_payment_split: true, ...more }, { api: get(`${SALES}?page_size=5`) })

/**
 * Each `name` is the key of one field, and only the shop's name is marked as required. A field
 * without a `type` is left to the reader's default. The options come in both forms, a bare text
 * and a pair of value and label, so whatever reads them has to take either.
 */
const shopForm = node('form', 'shop', {
  submit_api: '/api/admin/shops',
  fields: [
    { name: 'name', label: 'Name of the shop', required: true },
    { name: 'phone', label: 'Phone', type: 'phone' },
    { name: 'address', label: 'Address', type: 'textarea' },
    { name: 'license_number', label: 'Licence' },
    {
      name: 'kind',
      label: 'Kind of licence',
      type: 'dropdown',
      options: ['FL-2', { value: 'CL', label: 'Country liquor' }],
    },
  ],
})

/**
 * `field` names the list within the answer, and the three `item_` props name keys of its rows. The
 * pieces page uses it twice, alone and as the first child of the tabs. There the children stand in
 * the order of the labels, so this one belongs to 'Cash' and must stay first.
 */
const holders = node(
  'data_list',
  'holders',
  { field: 'team_balances', item_title: 'full_name', item_subtitle: 'shop_name', item_amount: 'current_balance' },
  { api: get(`${CASH}/team-balances`) },
)

/** What the maker could publish today. Every kind of piece stands on "pieces" once. */
export const demoScreens = () => ({
  theme: { primary_color: '#0D47A1', customised: false },
  feature_flags: { new_reports: true, old_reports: false },
  announcement: { id: 'closed', title: 'The depot is closed on Friday.', bg_color: '#FFF3E0', text_color: '#172C32' },
  banners: [
    {
      id: 'count',
      title: 'Count before you close',
      subtitle: 'Two minutes save a long evening.',
      action: goTo('/cash-slip'),
    },
    { id: 'festival', title: 'Order early for the festival', bg_color: '#6A1B9A' },
  ],
  home_shortcuts: [{ title: 'Expenses', icon: 'payments', route: '/expenses' }],
  navigation: {
    bottom_nav: [
      { id: 'home', label: 'Home', icon: 'home', active_icon: 'home_filled', screen: 'home' },
      {
        id: 'finance',
        label: 'Cash',
        icon: 'account_balance_wallet',
        screen: 'finance',
        conditions: { not_roles: FIELD },
      },
      { id: 'inventory', label: 'Inventory', icon: 'inventory_2', screen: 'inventory' },
      {
        id: 'reports',
        label: 'Reports',
        icon: 'assessment',
        screen: 'reports',
        conditions: { roles: ['owner', 'admin', 'manager'], feature: 'new_reports' },
      },
      {
        id: 'tools',
        label: 'Tools',
        icon: 'dashboard_customize',
        children: [
          { id: 'day', label: 'The day', icon: 'home', screen: 'home' },
          { id: 'pieces', label: 'All pieces', icon: 'list', screen: 'pieces' },
          {
            id: 'shop_form',
            label: 'New shop',
            icon: 'add_business',
            screen: 'shop_form',
            conditions: { not_roles: FIELD },
          },
          {
            id: 'sales_pending',
            label: 'Sales to check',
            icon: 'fact_check',
            screen: 'sales_pending',
            conditions: { not_roles: FIELD },
          },
          { id: 'settings', label: 'Settings', icon: 'settings', screen: 'settings' },
          { id: 'odd', label: 'Odd page', icon: 'warning', screen: 'odd' },
        ],
      },
      { id: 'profile', label: 'Profile', icon: 'person', screen: 'profile' },
    ],
  },
  screens: {
    home: page(
      'Home',
      [
        greeting(),
        node('banner_carousel', 'banners'),
        node('date_filter_strip', 'period', { options: PERIODS }),
        { ...sold, props: { ...sold.props, label: 'SALES', amount_format: 'indian' } },
        bought,
        waiting,
        closing,
        team,
        tiles,
      ],
      { home_screen: true },
    ),
    pieces: page('All pieces', [
      greeting({ show_user_name: false }),
      node('date_filter_strip', 'period'),
      sold,
      closing,
      waiting,
      node('cash_balance_card', 'cash', {}, { api: get(`${CASH}/balance`) }),
      team,
      paid,
      byDay('bars', 'bar'),
      byDay('lines', 'line'),
      holders,
      records(),
      node(
        'row',
        'row',
        {},
        {
          children: [
            node('action_tile', 'left', { title: 'Stock', icon: 'inventory' }, { action: goTo('/inventory') }),
            node(
              'action_tile',
              'right',
              { title: 'Transfers', icon: 'swap_horiz' },
              { action: goTo('/inventory/transfers') },
            ),
          ],
        },
      ),
      node('column', 'column', {}, { children: [node('section_header', 'one', { title: 'One below the other' })] }),
      tiles,
      reports,
      node(
        'tabbed_view',
        'tabs',
        { tabs: [{ label: 'Cash' }, { label: 'Settings' }, { label: 'Form' }, { label: 'Grid' }] },
        {
          children: [
            holders,
            node('settings_list', 'list', {}, { children: settings }),
            shopForm,
            node('product_grid', 'grid'),
          ],
        },
      ),
      node('denomination_form', 'notes'),
      node('banner_carousel', 'banners'),
      node('profile_header', 'header', { show_phone: true }),
      node('theme_selector', 'themes', {
        options: [
          { id: 'warm_white', label: 'Warm white', preview: '#FFF8E7' },
          { id: 'cool_white', label: 'Cool white', preview: '#EEF4FF' },
          { id: 'dark', label: 'Dark', preview: '#12141C' },
        ],
      }),
      node('native_sales_wizard', 'wizard', { label: "Enter the day's sale" }),
      node('logout_button', 'leave'),
      node('danger_zone', 'danger'),
      node('fab', 'first', { icon: 'edit' }),
      node('fab', 'add', { icon: 'add', label: 'Expense' }, { action: goTo('/expenses') }),
    ]),
    profile: page('Profile', [
      node('profile_header', 'header', {
        show_details: true,
        show_tagline: true,
        show_phone: true,
        show_edit: true,
        edit_action: goTo('/sdui/settings'),
      }),
    ]),
    settings: page('Settings', [
      node('settings_list', 'list', {}, { children: settings }),
      node('danger_zone', 'danger'),
      node('logout_button', 'leave'),
    ]),
    reports: page('Reports', [
      node('date_filter_strip', 'period', { options: PERIODS }),
      paid,
      byDay('bars', 'bar'),
      reports,
    ]),
    shop_form: page(
      'New shop',
      [
        shopForm,
        node(
          'settings_tile',
          'renew',
          { title: 'Load this page anew', icon: 'refresh' },
          { action: { type: 'refresh' } },
        ),
      ],
      { pull_to_refresh: false },
    ),
    sales_pending: page('Sales to check', [
      node(
        'sales_record_list',
        'records',
        { show_approve: true, show_payment_split: true },
        {
          api: { endpoint: `${SALES}?status=pending&date_filter=30d&page_size=30`, cache_minutes: 0 },
        },
      ),
    ]),
    odd: page('Odd page', [
      node('hologram', 'newer'),
      node('settings_tile', 'html', {
        title: '<b>Bold</b> <img src=x onerror=alert(1)>',
        subtitle: '<script>1</script>',
      }),
      node('data_list', 'elsewhere', {}, { api: { endpoint: 'https://figures.example/api/list' } }),
      node('cash_balance_card', 'unreadable', {}, { api: { endpoint: '/help/rates' } }),
      { ...bought, id: 'sound' },
    ]),
  },
  sheets: {
    help: node(
      'column',
      'help',
      { title: 'Help', snap_points: [0.6] },
      {
        children: [
          node('settings_tile', 'call', { title: 'Call us', icon: 'phone' }, { action: goTo('tel:18001234567') }),
          node('settings_tile', 'chat', { title: 'Chats', icon: 'support_agent' }, { action: goTo('/chat') }),
        ],
      },
    ),
  },
})
