import { dateWords, factWords, kindWords, observedDate, stateWords } from '#data/chat/photo-manifest/manifestWords.ts'
import { hasPeriod, type PhotoManifestSource } from '#data/chat/photo-manifest/photoManifest.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { GalleryIcon } from '#kit/icons.ts'
import styles from './PhotoManifest.module.css'

export const sourceKey = ({ messageId, mediaId }: PhotoManifestSource): string => `${messageId}:${mediaId}`

/** One paper: what it is, of which day, and how far it has come. */
export function SourceTile({ source, onOpen }: { source: PhotoManifestSource; onOpen: (() => unknown) | undefined }) {
  const key = sourceKey(source)
  const facts = factWords(source)
  const observed = observedDate(source)
  return (
    <li className={styles.tile} data-testid={`photo-manifest-source-${key}`}>
      <h3>{kindWords(source)}</h3>
      {facts && <p>{facts}</p>}
      <p>{dateWords(source)}</p>
      {hasPeriod(source) && <p className={styles.small}>पूरे समय की जानकारी; रोज़ का बँटवारा नहीं।</p>}
      {observed && (
        <p className={styles.small} data-testid={`photo-manifest-observed-${key}`}>
          पढ़ी तारीख़ {observed} · पुष्टि बाकी
        </p>
      )}
      <p className={styles.states}>
        {stateWords(source).map((state) => (
          <Tag key={state} label={state} tone={state.endsWith('बाकी') ? 'warn' : 'good'} />
        ))}
      </p>
      <Button
        kind="text"
        look="v2"
        icon={<GalleryIcon width={20} height={20} aria-hidden="true" />}
        label="असली कागज़ देखें"
        testId={`photo-manifest-open-${key}`}
        onTap={onOpen}
      />
    </li>
  )
}
