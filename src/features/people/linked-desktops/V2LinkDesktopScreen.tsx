/*
 * Draws the linked computers, with a button to let in another and one on each row to remove it.
 * The screen makes one LinkDesktopState, starts it when mounted and gives it to the rows. Taps go
 * to that state, which loads the list anew after a change; the observers then draw what it holds.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { LinkedDesktop } from '#data/people/devices/DesktopLink.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { ComputerIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { LinkDesktopState } from './LinkDesktopState.tsx'
import styles from './linkedDesktops.module.css'
import { linkedSince } from './linkedSince.ts'

export default observer(function V2LinkDesktopScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  // Made by a function, so that later renders keep the first state and its list.
  const [links] = useState(() => new LinkDesktopState(app))
  // What start returns becomes the effect's cleanup, and so the state learns that the screen has
  // gone.
  useEffect(() => links.start(), [links])
  const { t, devices } = links
  const { retry } = useTexts(commonTexts)
  // devices.load and links.scan are passed without their object, so they have to stay bound to it.
  // The address shown is host and path without the scheme; new URL throws unless defaultServerUrl
  // is an absolute address.
  return (
    <V2Page title={t.title} onBack={close} onRefresh={devices.load}>
      <div className={styles.page}>
        <p className={styles.how}>{t.how(`${new URL(app.platform.defaultServerUrl).host}/sale`)}</p>
        <V2Button label={t.scan} minHeight={54} busy={links.asking.busy} testId="v2-link-scan" onTap={links.scan} />
        <h2 className={styles.heading}>{t.list}</h2>
        <LoadView
          of={devices}
          empty={<p className={styles.how}>{t.none}</p>}
          failed={t.failed}
          retry={retry}
          retryTestId="v2-link-phir"
          failedTestId="v2-link-galti"
        >
          {(desktops) => (
            <div className={styles.devices}>
              {desktops.map((desktop) => (
                <Desktop key={desktop.id} desktop={desktop} links={links} />
              ))}
            </div>
          )}
        </LoadView>
      </div>
    </V2Page>
  )
})

const Desktop = observer(function Desktop({ desktop, links }: { desktop: LinkedDesktop; links: LinkDesktopState }) {
  const { id, browser, os, ip, createdAt } = desktop
  const { since, remove } = links.t
  // useDates is a hook called within the row's text, so it must be reached on every render. A time
  // that can't be read becomes "", and the address still follows.
  return (
    <Row
      look="v2"
      lead={<ComputerIcon width={24} />}
      title={`${browser} · ${os}`}
      sub={`${since} ${linkedSince(createdAt, useDates())} · ${ip}`}
      trail={
        <Button
          kind="text"
          look="v2"
          danger
          label={remove}
          testId={`v2-link-hatao-${id}`}
          onTap={() => links.removeDesktop(desktop)}
        />
      }
      testId={`v2-link-device-${id}`}
    />
  )
})
