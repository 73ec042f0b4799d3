/*
 * Lays a bar, a hint and dots over a pager that fills the screen. The pager tells which page is
 * seen, whether it is zoomed and when it is tapped; that is kept as state here, and the title, the
 * actions and the dots are drawn from it. In the other direction there is only the handle, by
 * which the reset button brings the zoom back.
 */
import { type ReactNode, useRef, useState } from 'react'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Tap } from '../controls/Tap.tsx'
import { CloseIcon, ZoomOutMapIcon } from '../icons.ts'
import type { ScreenProps } from '../stack/Door.ts'
import { PhotoPages, type PhotoPagesHandle, type PhotoPagesProps } from './PhotoPages.tsx'
import styles from './PhotoViewer.module.css'

interface PhotoAction {
  /**
   * Read aloud, and also the React key of the button: two actions of one viewer need different
   * labels.
   */
  readonly label: string
  readonly icon: ReactNode
  readonly testId?: string
  /** `close` ends the viewer. */
  readonly onTap: (at: number, close: () => void) => unknown
}

export interface PhotoViewerProps
  extends Pick<PhotoPagesProps, 'photos' | 'maxZoom' | 'zoomFrom' | 'doubleTapZoom' | 'closeBy' | 'fault'> {
  /**
   * Counted from 0, and only where it begins: a later change doesn't turn the page.
   */
  readonly at?: number
  /** A text, or one that follows the page: `(at, count) => t.imageOf(at + 1, count)`. */
  readonly title?: string | ((at: number, count: number) => string)
  readonly actions?: readonly PhotoAction[]
  /**
   * Lies in the same layer as the bar, so a tap on the photo hides both.
   */
  readonly hint?: string | undefined
  /** Only where there are several photos. */
  readonly dots?: boolean
  /** Names a button that comes with the zoom and shows all of the photo again. */
  readonly resetZoom?: string
}

/** Photos on the whole screen. A tap hides the bar and brings it back. */
export default function PhotoViewer({ close, at: first = 0, title = '', ...props }: ScreenProps<PhotoViewerProps>) {
  // What is left in `pages`, such as `maxZoom` and `closeBy`, goes to the pager as it is.
  const { photos, actions = [], hint, dots, resetZoom, ...pages } = props
  // Follows the pager through `onAt` and doesn't steer it: the pager is given `first` throughout.
  const [at, setAt] = useState(first)
  const [isBarShown, setIsBarShown] = useState(true)
  // The reset button needs this and a name in `resetZoom`, so it goes away by itself once the
  // photo is back at its first size.
  const [isZoomed, setIsZoomed] = useState(false)
  const shown = useRef<PhotoPagesHandle>(null)
  const common = useTexts(commonTexts)
  // A single photo gets no dots, even where they are asked for.
  const isOneOfMany = photos.length > 1
  return (
    <main className={styles.viewer}>
      <PhotoPages
        {...pages}
        ref={shown}
        photos={photos}
        at={first}
        onAt={setAt}
        onZoom={setIsZoomed}
        onTap={() => setIsBarShown(!isBarShown)}
        onClose={() => close()}
      />
      <div className={styles.over} hidden={!isBarShown}>
        <header className={styles.bar}>
          <Tap className={styles.icon} aria-label={common.close} testId="photo-close" onTap={close}>
            <CloseIcon width={26} />
          </Tap>
          <h1>{typeof title === 'string' ? title : title(at, photos.length)}</h1>
          {resetZoom && isZoomed && (
            <Tap
              className={styles.icon}
              aria-label={resetZoom}
              title={resetZoom}
              onTap={() => shown.current?.resetZoom()}
            >
              <ZoomOutMapIcon width={26} />
            </Tap>
          )}
          {actions.map(({ label, icon, testId, onTap }) => (
            <Tap
              key={label}
              className={styles.icon}
              aria-label={label}
              testId={testId}
              onTap={() => onTap(at, () => close())}
            >
              {icon}
            </Tap>
          ))}
        </header>
        {hint && <p className={styles.hint}>{hint}</p>}
        {isOneOfMany && dots && (
          <div className={styles.dots} aria-hidden="true">
            {photos.map((photo, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the same photo may come twice
              <span key={`${place} ${photo}`} data-at={place === at || undefined} />
            ))}
          </div>
        )}
      </div>
    </main>
  )
}
