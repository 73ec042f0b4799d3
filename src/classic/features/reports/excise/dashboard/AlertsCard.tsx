/*
 * Turns three lists of ExciseProvider into rows that warn of expired licences, licences about to
 * expire and reports still to be uploaded. A tap on a row opens the screen where the matter can be
 * dealt with. The component is no observer itself and is drawn anew with its parent.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import type { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { ErrorMarkIcon, UploadFileIcon, WarningIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { open } from '#kit/stack/open.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { TONES, tint } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { dailyReportListScreen, licenseListScreen } from '../screens.ts'
import { excisePageTexts } from '../texts/index.ts'

/** What somebody has to see to, each with the way to it. Nothing when there is none. */
export function AlertsCard({ excise }: { excise: ExciseProvider }) {
  const t = useTexts(excisePageTexts)
  // The order here is the order on the page, whatever the counts are. With 0 expired, 2 expiring
  // and 1 pending, the filter leaves the orange row and then the blue one.
  const alerts = [
    {
      id: 'expired',
      count: excise.expiredLicenses.length,
      title: t.expiredLicenses,
      text: t.haveExpired(excise.expiredLicenses.length),
      icon: <ErrorMarkIcon />,
      tone: TONES.red,
      door: licenseListScreen,
    },
    {
      id: 'expiring',
      count: excise.expiringSoonLicenses.length,
      title: t.expiringSoon,
      text: t.expireIn30(excise.expiringSoonLicenses.length),
      icon: <WarningIcon />,
      tone: TONES.orange,
      door: licenseListScreen,
    },
    {
      id: 'pending',
      count: excise.pendingUploadReports.length,
      title: t.pendingReports,
      text: t.toUpload(excise.pendingUploadReports.length),
      icon: <UploadFileIcon />,
      tone: TONES.blue,
      door: dailyReportListScreen,
    },
  ].filter(({ count }) => count > 0)
  // Without this an empty panel would stand there with its title.
  if (alerts.length === 0) return null
  return (
    <Panel title={t.alerts} icon={<WarningIcon width={24} />} tone={TONES.orange} testId="excise-alerts">
      {alerts.map(({ id, title, text, icon, tone, door }) => (
        <Row
          key={id}
          inCard
          chevron
          lead={<IconBox icon={icon} tone={tone} fill={tint(tone)} />}
          title={title}
          sub={text}
          testId={`excise-alert-${id}`}
          onTap={() => open(door)}
        />
      ))}
    </Panel>
  )
}
