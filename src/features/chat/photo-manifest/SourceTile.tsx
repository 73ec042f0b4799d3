/*
 * Draws one row of the photo list from a source. The words come from the manifestWords helpers,
 * which get the texts and, for days, a formatter in the user's language; the tile decides which
 * lines appear. What a tap does is the caller's matter.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import {
  dateWords,
  factWords,
  isOpenState,
  kindWords,
  observedDate,
  statesOf,
} from '#data/chat/photo-manifest/manifestWords.ts'
import { hasPeriod, type PhotoManifestSource } from '#data/chat/photo-manifest/photoManifest.ts'
import { photoManifestTexts } from '#data/chat/photo-manifest/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { GalleryIcon } from '#kit/icons.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PhotoManifest.module.css'

/**
 * Joins both ids, so that two media of one message stay apart: message 7 with media 9 gives '7:9'.
 * It serves as React key, in test ids and as the PDF viewer's sourceKey.
 */
export const sourceKey = ({ messageId, mediaId }: PhotoManifestSource): string => `${messageId}:${mediaId}`

/** One paper: what it is, of which day, and how far it has come. */
export function SourceTile({ source, onOpen }: { source: PhotoManifestSource; onOpen: (() => unknown) | undefined }) {
  const t = useTexts(photoManifestTexts)
  const dates = useTexts(dateTexts)
  // Binds the date texts, so that dateWords can be handed a plain function of the day.
  const sayDay = (day: IsoDay) => formatDayMonthYear(dates, day)
  const key = sourceKey(source)
  const facts = factWords(source, t)
  // May be absent, and then the line on the date that was read is left out.
  const observed = observedDate(source)
  return (
    <li className={styles.tile} data-testid={`photo-manifest-source-${key}`}>
      <h3>{kindWords(source, t)}</h3>
      {facts && <p>{facts}</p>}
      <p>{dateWords(source, t, sayDay)}</p>
      {hasPeriod(source) && <p className={styles.small}>{t.wholePeriod}</p>}
      {observed && (
        <p className={styles.small} data-testid={`photo-manifest-observed-${key}`}>
          {t.dateRead(sayDay(observed))}
        </p>
      )}
      <p className={styles.states}>
        {statesOf(source).map((state) => (
          <Tag key={state} label={t[state]} tone={isOpenState(state) ? 'warn' : 'good'} />
        ))}
      </p>
      <Button
        kind="text"
        look="v2"
        icon={<GalleryIcon />}
        label={t.seeOriginal}
        testId={`photo-manifest-open-${key}`}
        onTap={onOpen}
      />
    </li>
  )
}
