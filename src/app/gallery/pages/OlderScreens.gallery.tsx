import { galleryPages, isOlder } from '../galleryPages.ts'

/** "SmartSale.older" is "Smart sale". */
const titleOf = (page: string) =>
  page.replace('.older', '').replace(/(?<=[a-z])[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`)

/** The only way to those screens to which no tool leads. They need `?phone` and a session. */
export default function OlderScreensGallery() {
  return (
    <nav style={{ display: 'grid', gap: 4, padding: 16 }}>
      {[...galleryPages.keys()].filter(isOlder).map((page) => (
        <a key={page} href={`#${encodeURIComponent(page)}`} style={{ padding: '12px 0' }}>
          {titleOf(page)}
        </a>
      ))}
    </nav>
  )
}
