import type { FunctionComponent } from 'react'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { SDUICashBalanceCard, SDUIPendingApprovals, SDUITeamTracker } from './CashAndTeam.tsx'
import { SDUIChartWidget } from './ChartWidget.tsx'
import { SDUIDataList } from './DataList.tsx'
import { SDUIDayClosingCard } from './DayClosingCard.tsx'
import { SDUIFormWidget } from './FormWidget.tsx'
import { SDUIGreetingHeader } from './GreetingHeader.tsx'
import { SDUIProfileHeader } from './ProfileHeader.tsx'
import { Column, NativeSalesWizard, Row, SDUIDenominationForm, SDUIProductGrid } from './plainNodes.tsx'
import { SDUISalesRecordList } from './SalesRecords.tsx'
import { SDUIScaffoldWidget } from './Scaffold.tsx'
import {
  DangerZone,
  LogoutButton,
  ProfileCard,
  SDUISettingsList,
  SectionHeader,
  SettingsTile,
} from './SettingsList.tsx'
import { SDUIDateFilterStrip, SDUISummaryCard, SDUITabbedView } from './SummaryCard.tsx'
import { SDUIThemeSelector } from './ThemeSelector.tsx'
import {
  ActionTile,
  SDUIActionTiles,
  SDUIBannerCarousel,
  SDUIFabWidget,
  SDUIReportCard,
  SDUIReportCards,
} from './Tiles.tsx'

/** All that a page can be made of. */
export const serverNodes: Readonly<Record<string, FunctionComponent<NodeProps>>> = {
  scaffold: SDUIScaffoldWidget,
  column: Column,
  row: Row,
  greeting_header: SDUIGreetingHeader,
  date_filter_strip: SDUIDateFilterStrip,
  summary_card: SDUISummaryCard,
  day_closing_card: SDUIDayClosingCard,
  pending_approvals: SDUIPendingApprovals,
  team_submission_tracker: SDUITeamTracker,
  cash_balance_card: SDUICashBalanceCard,
  data_list: SDUIDataList,
  product_grid: SDUIProductGrid,
  sales_record_list: SDUISalesRecordList,
  settings_list: SDUISettingsList,
  settings_tile: SettingsTile,
  section_header: SectionHeader,
  profile_card: ProfileCard,
  logout_button: LogoutButton,
  danger_zone: DangerZone,
  action_tiles: SDUIActionTiles,
  action_tile: ActionTile,
  profile_header: SDUIProfileHeader,
  report_card_grid: SDUIReportCards,
  report_card: SDUIReportCard,
  tabbed_view: SDUITabbedView,
  form: SDUIFormWidget,
  denomination_form: SDUIDenominationForm,
  chart_widget: SDUIChartWidget,
  banner_carousel: SDUIBannerCarousel,
  fab: SDUIFabWidget,
  theme_selector: SDUIThemeSelector,
  native_sales_wizard: NativeSalesWizard,
}
