/*
 * Lists the tools that the user's role allows, under their headings, and narrows them as he types.
 * The groups come from toolsOf, the search text is matched against the words from useWords, and a
 * tap hands the tool to openTool. Accounts and suppliers have places of their own in the app, so
 * they appear in an extra section only when a search matches them. When neither part has a row
 * left, a note says that nothing matches.
 */
import { observer } from 'mobx-react-lite'
import { type FunctionComponent, type SVGProps, useEffect, useState } from 'react'
import { isFound } from '#core/text/isFound.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ACCOUNTS, workspaceTabsForRole } from '#features/home/screens.ts'
import { godamScreen } from '#features/money/suppliers/screens.ts'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import {
  AssessmentIcon,
  BadgeIcon,
  BanknotesIcon,
  BottleIcon,
  CalendarIcon,
  CameraIcon,
  ChecklistIcon,
  DashboardIcon,
  DevicesIcon,
  DocumentIcon,
  GivingIcon,
  HelpIcon,
  HistoryIcon,
  KeyIcon,
  LabelIcon,
  LongReceiptIcon,
  LorryIcon,
  PoliceBadgeIcon,
  ReceiptIcon,
  RupeeIcon,
  SaleIcon,
  ShieldIcon,
  ShopIcon,
  StarIcon,
  StockIcon,
  SwapIcon,
  TableIcon,
  TickedLinesIcon,
  WaitingIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { V2FormSection } from '#kit/layout/FormText.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { openTool } from './openTool.ts'
import { ToolDoors } from './ToolDoors.ts'
import { ToolShop } from './ToolShop.tsx'
import { toolTexts } from './texts/index.ts'
import styles from './tools.module.css'
import { type ToolId, toolsOf } from './tools.ts'

/**
 * Keyed by ToolId, so a tool added to the list in tools.ts doesn't compile until it has an icon
 * here.
 */
const ICONS: Record<ToolId, FunctionComponent<SVGProps<SVGSVGElement>>> = {
  sale: SaleIcon,
  photos: CameraIcon,
  bill: LongReceiptIcon,
  received: LorryIcon,
  purchases: ChecklistIcon,
  bought: HistoryIcon,
  products: BottleIcon,
  brands: StarIcon,
  names: LabelIcon,
  transfers: SwapIcon,
  corrections: WaitingIcon,
  prices: RupeeIcon,
  value: BanknotesIcon,
  report: AssessmentIcon,
  sheets: CalendarIcon,
  register: DocumentIcon,
  month: TableIcon,
  finance: DashboardIcon,
  excise: PoliceBadgeIcon,
  audit: TickedLinesIcon,
  warnings: WarningIcon,
  inspector: ShieldIcon,
  shops: ShopIcon,
  staff: BadgeIcon,
  tips: GivingIcon,
  expenses: ReceiptIcon,
  password: KeyIcon,
  phones: DevicesIcon,
  help: HelpIcon,
}

export default observer(function ToolsScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const t = useTexts(toolTexts)
  const common = useTexts(commonTexts)
  const [search, setSearch] = useState('')
  const wordsOf = useWords()
  const doors = app.get(ToolDoors)
  // Starts loading the tools while the user still reads the list. A failure stays silent here,
  // since a tap fetches through openTool, which reports its own failure.
  useEffect(() => void doors.fetch().catch(() => {}), [doors])
  const auth = app.get(AuthProvider)
  // Who knows one shop alone could ask for no bottles.
  const isAlone = app.get(ShopSelectionProvider).shops.length === 1 && !auth.may('decideTransfers')
  // The rule for a lone shop comes before the search, so typing the exact name of the transfers
  // doesn't bring them back.
  const isWanted = (tool: ToolId) => !(tool === 'transfers' && isAlone) && isFound(search, ...wordsOf(tool))
  // Each row is there only if the user may open it: accounts by the workspace tabs of his role,
  // suppliers by a permission. The const assertions keep the names literal, which lets the row
  // below look up its "Does" text by a typed key.
  const others = [
    ...(workspaceTabsForRole(auth.user?.role).includes(ACCOUNTS)
      ? [{ name: 'accounts', Icon: BanknotesIcon, title: t.accounts, go: () => openTool(app, 'accounts') } as const]
      : []),
    ...(auth.may('openSuppliers')
      ? [{ name: 'suppliers', Icon: StockIcon, title: common.godownAndSuppliers, go: () => open(godamScreen) } as const]
      : []),
  ] as const
  // Spaces alone count as no search, so these rows stay hidden until something is typed. The title
  // is passed on its own because the one for suppliers comes from the common texts, where wordsOf
  // doesn't look.
  const elsewhere = search.trim() ? others.filter(({ name, title }) => isFound(search, title, ...wordsOf(name))) : []
  // A heading whose tools are all filtered out goes with them, whether the role or the search
  // removed them. Searching "lorry" in English, for instance, leaves "Sale and purchase" with the
  // single row for goods received.
  const found = toolsOf(auth.user?.role)
    .map(({ heading, tools }) => ({ heading, tools: tools.filter(isWanted) }))
    .filter(({ tools }) => tools.length > 0)
  return (
    <V2Page title={t.moreTools} onBack={close} pad="12px 16px 24px" testId="tools">
      <ToolShop />
      <V2SearchField hint={t.findTool} value={search} onChange={setSearch} testId="tools-search" />
      <div className={styles.groups}>
        {found.map(({ heading, tools }) => (
          <section key={heading}>
            <V2FormSection title={t[heading]} />
            <Card pad="0 14px">
              <div className={styles.rows}>
                {tools.map((tool) => (
                  <ToolRow key={tool} tool={tool} onTap={() => openTool(app, tool)} />
                ))}
              </div>
            </Card>
          </section>
        ))}
        {elsewhere.length > 0 && (
          <section>
            <V2FormSection title={t.elsewhere} />
            <Card pad="0 14px">
              <div className={styles.rows}>
                {elsewhere.map(({ name, Icon, title, go }) => (
                  <Row
                    key={name}
                    line
                    chevron
                    look="v2"
                    lead={<Icon width={26} />}
                    title={title}
                    sub={t[`${name}Does`]}
                    testId={`tool-${name}`}
                    onTap={go}
                  />
                ))}
              </div>
            </Card>
          </section>
        )}
      </div>
      {found.length + elsewhere.length === 0 && <ListNote text={common.noMatches} />}
    </V2Page>
  )
})

/**
 * Draws one tool from its id alone: the icon from ICONS, the title from the text of the same name
 * and the second line from the one ending in "Does". The tests find the row by "tool-" and the id.
 */
function ToolRow({ tool, onTap }: { tool: ToolId; onTap: () => unknown }) {
  const t = useTexts(toolTexts)
  const Icon = ICONS[tool]
  return (
    <Row
      line
      chevron
      look="v2"
      lead={<Icon width={26} />}
      title={t[tool]}
      sub={t[`${tool}Does`]}
      testId={`tool-${tool}`}
      onTap={onTap}
    />
  )
}

/** What a row says and what people call it, also in English: many know the tools by those names. */
function useWords() {
  const t = useTexts(toolTexts)
  // Undefined until the English texts have arrived; until then the search knows only the user's
  // own language.
  const [english, setEnglish] = useState<typeof t>()
  // Loads the English texts of this area once per mount. If that fails, the list still works and
  // is searched in the user's language alone.
  useEffect(() => {
    const load = async () => setEnglish((await textsIn('en').load([toolTexts.name])).of(toolTexts))
    load().catch(() => {})
  }, [])
  // Gathers up to three texts per language: "bill" gives bill, billDoes and billWords, first in
  // the user's language and then in English. Many names lack one of them, as there is no
  // staffWords, so the result can hold undefined and isFound has to accept that. The default {}
  // covers the time before English is loaded.
  return (name: string) =>
    [t, english].flatMap((texts: Readonly<Record<string, string>> = {}) =>
      ['', 'Does', 'Words'].map((about) => texts[`${name}${about}`]),
    )
}
