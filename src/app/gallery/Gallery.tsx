/*
 * Shows the gallery page named in the address after `#`, or a list of links by subject if there is
 * none of that name. A click on a link changes only the hash, and the subscription to it renders
 * the gallery anew.
 */
import { Suspense, useSyncExternalStore } from 'react'
import styles from './Gallery.module.css'
import { galleryPages, pagesBySubject } from './galleryPages.ts'
import { LanguageSwitch } from './LanguageSwitch.tsx'

/**
 * Stands outside the component to stay the same function; a new one at each render would subscribe
 * again.
 */
const followAddress = (changed: () => void) => {
  addEventListener('hashchange', changed)
  return () => removeEventListener('hashchange', changed)
}

/** `gallery.html` lists the pages, `gallery.html#Phone` shows one alone, as tests and screenshots want it. */
export function Gallery() {
  const name = useSyncExternalStore(followAddress, () => decodeURIComponent(location.hash.slice(1)))
  const Page = galleryPages.get(name)
  if (Page) {
    return (
      <Suspense>
        <Page />
      </Suspense>
    )
  }
  return (
    <nav className={styles.list}>
      <LanguageSwitch />
      {name && <p>There is no page “{name}”.</p>}
      {[...pagesBySubject].map(([subject, pages]) => (
        <section key={subject}>
          <h2>{subject}</h2>
          {pages.map((page) => (
            <a key={page} href={`#${encodeURIComponent(page)}`}>
              {page}
            </a>
          ))}
        </section>
      ))}
    </nav>
  )
}
