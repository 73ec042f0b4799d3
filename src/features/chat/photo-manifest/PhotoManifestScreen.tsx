import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { PhotoManifestSource } from '#data/chat/photo-manifest/photoManifest.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { CalendarIcon, RefreshIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ManifestFault } from './ManifestFault.tsx'
import { ManifestState } from './ManifestState.ts'
import { manifestOriginal } from './manifestOriginal.ts'
import styles from './PhotoManifest.module.css'
import { SourceTile, sourceKey } from './SourceTile.tsx'
import type { ManifestInput } from './screens.ts'

export default observer(function PhotoManifestScreen({ close, ...input }: ScreenProps<ManifestInput>) {
  const app = useApp()
  const [state] = useState(() => new ManifestState(app, input))
  useEffect(() => state.start(), [state])
  const { view, part, date, isEnabled, isLoading, errorStatus } = state
  const refresh = (
    <Tap
      className={styles.icon}
      aria-label="फिर देखें"
      testId="photo-manifest-refresh"
      onTap={isEnabled && !isLoading ? state.refresh : undefined}
    >
      <RefreshIcon aria-hidden="true" />
    </Tap>
  )
  return (
    <Page
      look="v2"
      ownScroll
      top={<V2Header title="मिली फ़ोटो" onBack={() => close()} actions={refresh} />}
      bottom={
        view && (
          <footer className={styles.footer}>
            <span>भाग {part}</span>
            <Button
              kind="outlined"
              look="v2"
              label="शुरू से"
              testId="photo-manifest-start"
              onTap={() => state.restart()}
            />
            <Button
              look="v2"
              label="आगे देखें"
              testId="photo-manifest-next"
              onTap={state.hasNext ? state.next : undefined}
            />
          </footer>
        )
      }
    >
      {/* Another part or day begins at its top. */}
      <div key={`${part} ${date} ${isLoading}`} className={styles.scroll} lang="hi">
        <ManifestHead state={state} title={input.title} />
        {isLoading && <Waiting testId="photo-manifest-loading" />}
        {errorStatus !== undefined && (
          <ManifestFault status={errorStatus} onRetry={isEnabled ? state.load : undefined} />
        )}
        {view && <ManifestList state={state} />}
      </div>
    </Page>
  )
})

const ManifestHead = observer(function ManifestHead({ state, title }: { state: ManifestState; title: string }) {
  const { date, isEnabled } = state
  const choose = async () => {
    const { view } = state
    const day = await pickDate({
      title: 'कागज़ की तारीख़ चुनें',
      min: '1900-01-01',
      max: '2100-12-31',
      initial: date || undefined,
    })
    // Whatever was loaded meanwhile was meant for the day that stood there.
    if (day && state.isEnabled && view === state.view) await state.restart(day)
  }
  return (
    <header className={styles.head}>
      <h2>{title}</h2>
      <p>मिले कागज़ और उनकी जाँच की स्थिति।</p>
      <p className={styles.small}>हाल की चैट की फ़ोटो; तारीख़ चुनने पर पुराने जुड़े कागज़ भी।</p>
      <p className={styles.small}>पूरे दिन का हिसाब इस सूची से तय नहीं होता।</p>
      <div className={styles.dates}>
        <Button
          kind="outlined"
          look="v2"
          icon={<CalendarIcon width={18} height={18} aria-hidden="true" />}
          label={date || 'तारीख़ चुनें'}
          testId="photo-manifest-date"
          onTap={isEnabled ? choose : undefined}
        />
        {date && (
          <Button
            kind="text"
            look="v2"
            label="सभी तारीख़ें"
            testId="photo-manifest-all"
            onTap={isEnabled ? () => state.restart('') : undefined}
          />
        )}
      </div>
    </header>
  )
})

const ManifestList = observer(function ManifestList({ state }: { state: ManifestState }) {
  const { sources = [], unknownDateSources = [] } = state.view ?? {}
  const tile = (source: PhotoManifestSource) => (
    <SourceTile key={sourceKey(source)} source={source} onOpen={() => void open(manifestOriginal, { source })} />
  )
  return (
    <ul className={styles.list} data-testid={`photo-manifest-part-${state.part}-${state.date}`}>
      <li className={styles.heading}>
        {sources.length > 0 ? `तारीख़ से जुड़े कागज़ · ${sources.length}` : 'इस हिस्से में तारीख़ से जुड़ा कागज़ नहीं दिखा।'}
      </li>
      {sources.map(tile)}
      <li className={styles.heading}>
        तारीख़ तय नहीं · {unknownDateSources.length}
        <p className={styles.small}>ये मिले हुए कागज़ हैं; चुनी तारीख़ से जोड़ना बाकी हो सकता है।</p>
        {sources.length + unknownDateSources.length === 0 && <p>खाली हिस्सा किसी फ़ोटो के न मिलने का सबूत नहीं है।</p>}
      </li>
      {unknownDateSources.map(tile)}
    </ul>
  )
})
