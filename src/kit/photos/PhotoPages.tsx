import PhotoSwipe, { type SlideData } from 'photoswipe'
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react'
import 'photoswipe/style.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Waiting } from '../stack/Waiting.tsx'
import { type CloseBy, DragDown } from './DragDown.ts'
import { keepSeenPhoto } from './keepSeenPhoto.ts'
import styles from './PhotoPages.module.css'
import { PhotoSlides } from './PhotoSlides.ts'
import { photoTexts } from './texts/index.ts'

export interface PhotoPagesHandle {
  goTo(at: number): void
  /** All of the photo is seen again. */
  resetZoom(): void
}

export interface PhotoPagesProps {
  /** Addresses as the server gives them. A new list keeps the photo that is seen, if it is still among them. */
  photos: readonly string[]
  /** One for each photo, where the same address may come twice. */
  keys?: readonly string[] | undefined
  /** Where it begins. */
  at: number
  /** How far the photo grows, from the size at which all of it is seen, or at which it covers the screen. */
  maxZoom: number
  zoomFrom?: 'fit' | 'cover'
  /** By a double tap: 2.5 times unless given. */
  doubleTapZoom?: number
  /** Dragging down so far or so fast closes; without it, never. */
  closeBy?: CloseBy | undefined
  /** An older screen's own words for a photo that didn't come. */
  fault?: { readonly photoNotLoaded: string; readonly back: string } | undefined
  onAt?: (at: number, key: string) => void
  /** Whether the photo that is seen is larger than its place. */
  onZoom?: (isZoomed: boolean) => void
  onTap?: () => void
  onClose: () => void
  ref?: Ref<PhotoPagesHandle>
}

const RESET_MS = 200

/** Photos to page through and to zoom, without any bar or button. It fills its place. */
export function PhotoPages({ photos, keys = photos, ref, ...props }: PhotoPagesProps) {
  const app = useApp()
  const t = useTexts(photoTexts)
  const { retry } = useTexts(commonTexts)
  const place = useRef<HTMLDivElement>(null)
  const pages = useRef<PhotoSwipe>(undefined)
  const seen = useRef(props.at)
  const slidesShown = useRef<PhotoSlides>(undefined)
  const now = useRef({ ...props, photos, keys })
  now.current = { ...props, photos, keys }
  const [isReady, setIsReady] = useState(false)
  useImperativeHandle(
    ref,
    () => ({
      goTo: (at) => pages.current?.goTo(at),
      resetZoom() {
        const slide = pages.current?.currSlide
        slide?.zoomTo(slide.zoomLevels.initial, undefined, RESET_MS)
      },
    }),
    [],
  )

  useEffect(() => {
    const element = place.current!
    const { maxZoom, zoomFrom = 'fit', doubleTapZoom = 2.5 } = now.current
    const slides = new PhotoSlides(app, { ...t, retry, ...now.current.fault })
    slides.list(now.current.photos, now.current.keys)
    const view = new PhotoSwipe({
      dataSource: slides.data as SlideData[],
      index: seen.current,
      preload: [1, 1],
      appendToEl: element,
      getViewportSizeFn: () => ({ x: element.clientWidth, y: element.clientHeight }),
      bgOpacity: 1,
      loop: false,
      pinchToClose: false,
      escKey: false,
      trapFocus: false,
      returnFocus: false,
      showHideAnimationType: 'none',
      arrowPrev: false,
      arrowNext: false,
      zoom: false,
      close: false,
      counter: false,
      imageClickAction: 'zoom',
      bgClickAction: () => now.current.onTap?.(),
      tapAction: () => now.current.onTap?.(),
      initialZoomLevel: 'fit',
      secondaryZoomLevel: ({ fit }) => fit * doubleTapZoom,
      maxZoomLevel: ({ fit, fill }) => (zoomFrom === 'cover' ? fill : fit) * maxZoom,
    })
    slides.onLoaded = (at) => view.refreshSlideContent(at)
    const drag = new DragDown(view, () => now.current.closeBy)
    drag.onClose = () => now.current.onClose()
    view.on('change', () => {
      seen.current = view.currIndex
      slides.loadAround(view.currIndex)
      // After quick swipes the library leaves a page behind that is still read aloud.
      for (const { el, slide } of view.mainScroll.itemHolders) el.ariaHidden = `${slide !== view.currSlide}`
      now.current.onAt?.(view.currIndex, slides.keys[view.currIndex]!)
    })
    const tellZoom = () => {
      const { currSlide: slide } = view
      if (slide) now.current.onZoom?.(slide.currZoomLevel > slide.zoomLevels.initial)
    }
    view.on('zoomPanUpdate', tellZoom)
    view.on('change', tellZoom)
    const tapped = ({ target }: MouseEvent) => {
      if (!(target instanceof HTMLElement)) return
      if (target.closest('[data-retry]')) slides.retry(view.currIndex)
      if (target.closest('[data-back]')) now.current.onClose()
    }
    element.addEventListener('click', tapped)
    pages.current = view
    slidesShown.current = slides
    view.init()
    setIsReady(true)
    return () => {
      element.removeEventListener('click', tapped)
      pages.current = undefined
      slidesShown.current = undefined
      slides.end()
      view.destroy()
    }
  }, [app, t, retry])

  useEffect(() => {
    const [view, slides] = [pages.current, slidesShown.current]
    if (!view || !slides || (slides.keys.length === keys.length && keys.every((key, at) => key === slides.keys[at])))
      return
    const before = slides.keys
    slides.list(photos, keys)
    view.options.dataSource = slides.data as SlideData[]
    if (keys.length > 0) keepSeenPhoto(view, before, keys)
  }, [photos, keys])

  return (
    <div ref={place} className={styles.pages} data-testid="photo-pages">
      {!isReady && <Waiting />}
    </div>
  )
}
