import type PhotoSwipe from 'photoswipe'

/** In CSS pixels, and in CSS pixels for each second. */
export interface CloseBy {
  readonly distance?: number
  readonly speed?: number
}

const SPEED_OVER_MS = 100

/** Ends the viewer when the photo is dragged down, but never while it is zoomed. */
export class DragDown {
  onClose = () => {}
  private moves: { y: number; at: number }[] = []
  private start = 0
  private isDragged = false

  constructor(view: PhotoSwipe, limits: () => CloseBy | undefined) {
    view.on('pointerDown', ({ originalEvent }) => {
      this.start = originalEvent.clientY
      this.isDragged = false
      this.moves = []
    })
    view.on('pointerMove', ({ originalEvent }) => {
      this.moves = [...this.moves, { y: originalEvent.clientY, at: originalEvent.timeStamp }].filter(
        ({ at }) => originalEvent.timeStamp - at <= SPEED_OVER_MS,
      )
    })
    // Heard only for one finger, up or down, on a photo that isn't zoomed.
    view.on('verticalDrag', (event) => {
      if (limits()) this.isDragged = true
      else event.preventDefault()
    })
    view.on('pointerUp', ({ originalEvent }) => {
      if (!this.isDragged) return
      this.isDragged = false
      const { distance = Number.POSITIVE_INFINITY, speed = Number.POSITIVE_INFINITY } = limits() ?? {}
      const way = originalEvent.clientY - this.start
      if (way > distance || (way > 0 && this.speed(originalEvent) > speed)) return this.onClose()
      // With a background that is whole again the photo springs back, whatever the library's own limits are.
      view.applyBgOpacity(1)
    })
  }

  private speed({ clientY, timeStamp }: PointerEvent): number {
    const [first] = this.moves
    return first && timeStamp > first.at ? ((clientY - first.y) / (timeStamp - first.at)) * 1000 : 0
  }
}
