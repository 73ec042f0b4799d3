/*
 * Builds the drawer that leads around the excise pages, and the about box. `showExciseMenu` turns
 * the groups from `entriesOf` into rows and answers with the place of the row tapped; going there
 * is left to the caller. `MenuHead` reads the compliance score from the provider by itself, so the
 * head can change while the drawer is open.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { showDrawer } from '#classic/kit/stack/showDrawer.tsx'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import {
  AnalyticsIcon,
  BanknotesIcon,
  CheckedShieldIcon,
  DashboardIcon,
  DocumentIcon,
  InfoIcon,
  PoliceBadgeIcon,
  QrIcon,
  SettingsIcon,
} from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './excise.module.css'
import { shownScore, TONES, tint } from './exciseFigures.ts'
import { excisePageTexts } from './texts/index.ts'

/** The number of a page of the home, or what opens over it. */
type Place = number | 'settings' | 'about'
type Texts = TextsOf<typeof excisePageTexts>
/**
 * The id serves as React key and as part of the test id, so it must be unique even where two
 * entries share a place.
 */
type Entry = readonly [id: string, title: string, sub: string, icon: ReactNode, place: Place]

/**
 * The numbers are indexes into the pages of `ExciseHomeScreen.tsx` and must follow their order.
 * Licences and payments both lead to page 1. No group may be empty, since its first entry's id
 * becomes the key of the group.
 */
const entriesOf = (t: Texts, settings: string): readonly (readonly Entry[])[] => [
  [
    ['dashboard', t.dashboard, t.overviewSub, <DashboardIcon key="" />, 0],
    ['licenses', t.licenses, t.licensesSub, <CheckedShieldIcon key="" />, 1],
    ['reports', t.dailyReports, t.reportsSub, <DocumentIcon key="" />, 2],
    ['codes', t.codes, t.codesSub, <QrIcon key="" />, 3],
    ['analytics', t.analytics, t.analyticsSub, <AnalyticsIcon key="" />, 4],
    ['payments', t.payments, t.paymentsSub, <BanknotesIcon key="" />, 1],
  ],
  [
    ['settings', settings, t.settingsSub, <SettingsIcon key="" />, 'settings'],
    ['about', t.about, t.version, <InfoIcon key="" />, 'about'],
  ],
]

/**
 * Texts come from `Bhasha` through `app`, because this runs on a tap and not in a component, where
 * hooks would work. The answer is undefined when the drawer closes without a choice.
 */
export function showExciseMenu(app: App): Promise<Place | undefined> {
  const t = app.get(Bhasha).of(excisePageTexts)
  const { settings } = app.get(Bhasha).of(commonTexts)
  return showDrawer<Place>(t.excise, (close) => (
    <>
      <MenuHead />
      {entriesOf(t, settings).map((group) => (
        <div key={group[0]![0]} className={styles.group}>
          {group.map(([id, title, sub, icon, place]) => (
            <Row key={id} lead={icon} title={title} sub={sub} testId={`excise-menu-${id}`} onTap={() => close(place)} />
          ))}
        </div>
      ))}
    </>
  ))
}

/**
 * An observer of its own, because the drawer's content is built by a plain callback that wouldn't
 * follow the provider's changes.
 */
const MenuHead = observer(function MenuHead() {
  const t = useTexts(excisePageTexts)
  // A score of 0 is shown like any other, as only undefined counts as missing. Without a score the
  // head says that it is loading until the dashboard has a value, and after that says nothing.
  const { dashboard, complianceScore: score } = useApp().get(ExciseProvider)
  return (
    <header className={styles.head} data-testid="excise-menu-head">
      <PoliceBadgeIcon width={40} />
      <strong>{t.upExcise}</strong>
      <span>{score !== undefined ? t.complianceOf(shownScore(score)) : !dashboard.value && t.loading}</span>
    </header>
  )
})

export function showAbout(app: App) {
  const t = app.get(Bhasha).of(excisePageTexts)
  // Each of these becomes a line with a bullet, under the heading that is joined in front of them.
  const features = [t.licenseManagement, t.reportMaking, t.codeTracking, t.complianceMonitoring, t.portalIntegration]
  return tell(
    'Brevanto',
    <>
      <p>1.0.0</p>
      <p>{t.aboutText}</p>
      <p>{[t.features, ...features.map((feature) => `• ${feature}`)].join('\n')}</p>
    </>,
    {
      icon: <IconBox icon={<PoliceBadgeIcon width={32} />} tone={TONES.blue} fill={tint(TONES.blue)} />,
      button: app.get(Bhasha).of(commonTexts).close,
      testId: 'excise-about',
    },
  )
}
