import type PhotoSwipe from 'photoswipe'

/**
 * The list of photos has changed around the one that is seen: it stays where it is, zoomed as it is, and only those
 * beside it are put in anew. The library itself can only begin again, which shows an empty page for a moment.
 */
export function keepSeenPhoto(view: PhotoSwipe, before: readonly string[], now: readonly string[]): void {
  const seen = before[view.currIndex]
  const found = seen === undefined ? -1 : now.indexOf(seen)
  const at = found >= 0 ? found : Math.min(view.currIndex, now.length - 1)
  const shift = at - view.currIndex
  const isSame = (index: number) => before[index] !== undefined && before[index] === now[index + shift]
  const { contentLoader, mainScroll } = view
  contentLoader._cachedItems = contentLoader._cachedItems.filter(({ index }) => isSame(index))
  for (const content of contentLoader._cachedItems) content.index += shift
  const stale = new Set([at - 1, at, at + 1])
  for (const { slide } of mainScroll.itemHolders) {
    if (!slide) continue
    if (isSame(slide.index)) stale.delete(slide.index + shift)
    slide.index += shift
  }
  view.currIndex += shift
  view.potentialIndex = Math.min(Math.max(0, view.potentialIndex + shift), now.length - 1)
  for (const index of stale) view.refreshSlideContent(index)
}
