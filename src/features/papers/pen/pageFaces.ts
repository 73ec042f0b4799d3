import type { PenFace } from '#core/photos/pen/penFaces.ts'

/** The page's own typefaces, for a worker that is to write as the page does. */
export const pageFaces = (): readonly PenFace[] =>
  [...document.styleSheets].flatMap((sheet) => {
    // A sheet of another origin can't be read, and holds none of ours.
    if (sheet.href && new URL(sheet.href).origin !== location.origin) return []
    return [...sheet.cssRules]
      .filter((rule) => rule instanceof CSSFontFaceRule)
      .map(({ style }) => ({
        family: style.getPropertyValue('font-family').replace(/["']/g, ''),
        source: style
          .getPropertyValue('src')
          .replace(/url\("?([^")]+)"?\)/g, (_url, path) => `url("${new URL(path, sheet.href ?? document.baseURI)}")`),
        weight: style.getPropertyValue('font-weight') || 'normal',
        unicodeRange: style.getPropertyValue('unicode-range') || 'U+0-10FFFF',
      }))
  })
