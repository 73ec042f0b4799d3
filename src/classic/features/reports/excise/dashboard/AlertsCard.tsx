import type { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { ErrorMarkIcon, UploadFileIcon, WarningIcon } from '#kit/icons.ts'
import { IconBox } from '#kit/layout/IconBox.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { open } from '#kit/stack/open.tsx'
import { TONES, tint } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { dailyReportListScreen, licenseListScreen } from '../screens.ts'

/** What somebody has to see to, each with the way to it. Nothing when there is none. */
export function AlertsCard({ excise }: { excise: ExciseProvider }) {
  const alerts = [
    {
      id: 'expired',
      count: excise.expiredLicenses.length,
      title: 'Expired Licenses',
      text: 'license(s) have expired',
      icon: <ErrorMarkIcon />,
      tone: TONES.red,
      door: licenseListScreen,
    },
    {
      id: 'expiring',
      count: excise.expiringSoonLicenses.length,
      title: 'Expiring Soon',
      text: 'license(s) expiring in 30 days',
      icon: <WarningIcon />,
      tone: TONES.orange,
      door: licenseListScreen,
    },
    {
      id: 'pending',
      count: excise.pendingUploadReports.length,
      title: 'Pending Reports',
      text: 'report(s) need to be uploaded',
      icon: <UploadFileIcon />,
      tone: TONES.blue,
      door: dailyReportListScreen,
    },
  ].filter(({ count }) => count > 0)
  if (alerts.length === 0) return null
  return (
    <Panel
      title="Alerts & Notifications"
      icon={<WarningIcon width={24} height={24} aria-hidden="true" />}
      tone={TONES.orange}
      testId="excise-alerts"
    >
      {alerts.map(({ id, count, title, text, icon, tone, door }) => (
        <Row
          key={id}
          inCard
          chevron
          lead={<IconBox icon={icon} tone={tone} fill={tint(tone)} />}
          title={title}
          sub={`${count} ${text}`}
          testId={`excise-alert-${id}`}
          onTap={() => open(door)}
        />
      ))}
    </Panel>
  )
}
