/*
 * Shows the papers of a group part by part, with a head to choose a day and a footer to move on.
 * One ManifestState, made at the first render, holds the part, the day and the load; the head and
 * the list read it as observers, and taps call its methods. Footer and list are drawn only while
 * there is a view, and the fault only while there is an errorStatus.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import type { PhotoManifestSource } from '#data/chat/photo-manifest/photoManifest.ts'
import { photoManifestTexts } from '#data/chat/photo-manifest/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { CalendarIcon, RefreshIcon } from '#kit/icons.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ManifestFault } from './ManifestFault.tsx'
import { ManifestState } from './ManifestState.ts'
import { manifestOriginal } from './manifestOriginal.ts'
import styles from './PhotoManifest.module.css'
import { SourceTile, sourceKey } from './SourceTile.tsx'
import type { ManifestInput } from './screens.ts'

export default observer(function PhotoManifestScreen({ close, ...input }: ScreenProps<ManifestInput>) {
  const app = useApp()
  const t = useTexts(photoManifestTexts)
  // Made once: input that changes later doesn't reach it.
  const [state] = useState(() => new ManifestState(app, input))
  // start loads the first part and returns the cleanup, which stops whichever load is current on
  // leaving.
  useEffect(() => state.start(), [state])
  const { view, part, date, isEnabled, isLoading, errorStatus } = state
  // Gets no handler while a part is loading or once the session has changed, so that a tap can't
  // cut off a running load.
  const refresh = (
    <Tap
      className={styles.icon}
      aria-label={t.lookAgain}
      testId="photo-manifest-refresh"
      onTap={isEnabled && !isLoading ? state.refresh : undefined}
    >
      <RefreshIcon />
    </Tap>
  )
  return (
    <V2Page
      ownScroll
      title={t.photosReceived}
      onBack={close}
      actions={refresh}
      bottom={
        view && (
          <footer className={styles.footer}>
            <span>{t.part(part)}</span>
            <Button
              kind="outlined"
              look="v2"
              label={t.fromStart}
              testId="photo-manifest-start"
              onTap={() => state.restart()}
            />
            <Button
              look="v2"
              label={t.next}
              testId="photo-manifest-next"
              onTap={state.hasNext ? state.next : undefined}
            />
          </footer>
        )
      }
    >
      {/* Another part or day begins at its top. */}
      <div key={`${part} ${date} ${isLoading}`} className={styles.scroll}>
        <ManifestHead state={state} title={input.title} />
        {isLoading && <Waiting testId="photo-manifest-loading" />}
        {errorStatus !== undefined && (
          <ManifestFault status={errorStatus} onRetry={isEnabled ? state.load : undefined} />
        )}
        {view && <ManifestList state={state} />}
      </div>
    </V2Page>
  )
})

const ManifestHead = observer(function ManifestHead({ state, title }: { state: ManifestState; title: string }) {
  const t = useTexts(photoManifestTexts)
  const dates = useTexts(dateTexts)
  const { date, isEnabled } = state
  // Works on state alone, since the key of the scroll area mounts this head anew when loading
  // starts or ends, even while the picker is open.
  const choose = async () => {
    // The count at opening. If it is 2 here and something else asked for meanwhile makes it 3, the
    // chosen day is dropped.
    const { shows } = state
    // An answer without a day leaves the list as it is.
    const day = await pickDate({
      title: t.chooseDateOfPapers,
      min: '1900-01-01',
      max: '2100-12-31',
      initial: date || undefined,
    })
    // He has chosen another one meanwhile.
    if (day && state.isEnabled && shows === state.shows) await state.restart(day)
  }
  return (
    <header className={styles.head}>
      <h2>{title}</h2>
      <p>{t.intro}</p>
      <p className={styles.small}>{t.onlyRecent}</p>
      <p className={styles.small}>{t.notWholeDay}</p>
      <div className={styles.dates}>
        <Button
          kind="outlined"
          look="v2"
          icon={<CalendarIcon />}
          label={date ? formatDayMonthYear(dates, date) : t.chooseDate}
          testId="photo-manifest-date"
          onTap={isEnabled ? choose : undefined}
        />
        {date && (
          <Button
            kind="text"
            look="v2"
            label={t.allDates}
            testId="photo-manifest-all"
            onTap={isEnabled ? () => state.restart('') : undefined}
          />
        )}
      </div>
    </header>
  )
})

const ManifestList = observer(function ManifestList({ state }: { state: ManifestState }) {
  const t = useTexts(photoManifestTexts)
  // Both fall back to empty, so that the counts below also hold without a view. The counts are
  // those of this part, not of the whole window.
  const { sources = [], unknownDateSources = [] } = state.view ?? {}
  // Serves both runs of the list; React compares keys within each array, so a source in both
  // wouldn't clash.
  const tile = (source: PhotoManifestSource) => (
    <SourceTile key={sourceKey(source)} source={source} onOpen={() => void open(manifestOriginal, { source })} />
  )
  // With 0 dated and 3 undated papers the first heading says that there are none, but the sentence
  // on emptiness stays out: it needs both at 0.
  return (
    <ul className={styles.list} data-testid={`photo-manifest-part-${state.part}-${state.date}`}>
      <li className={styles.heading}>{sources.length > 0 ? t.papersOfDates(sources.length) : t.noneOfDates}</li>
      {sources.map(tile)}
      <li className={styles.heading}>
        {t.papersWithoutDate(unknownDateSources.length)}
        <p className={styles.small}>{t.withoutDateExplained}</p>
        {sources.length + unknownDateSources.length === 0 && <p>{t.emptyProvesNothing}</p>}
      </li>
      {unknownDateSources.map(tile)}
    </ul>
  )
})
