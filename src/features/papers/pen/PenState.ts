import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import {
  addPoint,
  isShape,
  markLength,
  PEN_LONG_SIDE,
  type PenMark,
  type PenShape,
  type PenStroke,
  type PenText,
  type PenTool,
  touchesPhoto,
  withinPhoto,
} from '#core/photos/pen/penMarks.ts'
import { penFont, writeText } from '#core/photos/pen/penText.ts'
import { fitScale, type PhotoPlace, type Point, pixelAt, withoutGaps } from '#core/photos/photoPlace.ts'
import { PhotoSight } from '#kit/photos/PhotoSight.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { pageFaces } from './pageFaces.ts'
import { penColours } from './penColours.ts'
import type { PenInput, PenResult } from './screens.ts'

/** On the screen, whatever the zoom. */
const LINE_WIDTHS = [3, 5.5, 9, 15]
const TEXT_SIZE = 26
const MOST_ZOOM = 6
const SHORTEST_SHAPE = 8
/** From here on the bars make room for the hand. */
const LONG_STROKE = 10

/** A photo, what has been drawn on it, and with what the next line is drawn. */
export class PenState extends InApp {
  readonly sight = new PhotoSight()
  marks: readonly PenMark[] = []
  /** The line under the finger. It grows without being replaced; `grown` tells. */
  live: PenStroke | PenShape | undefined = undefined
  grown = 0
  /** One finger draws; else it moves words and the photo. */
  isDrawing = true
  /** Written words are on their way to the photo. */
  private isPlacing = false
  tool: PenTool = 'pen'
  colour: string = penColours[0]!
  lineWidth = 1
  caption = ''
  /** The words under the finger are on their way, perhaps into the bin. */
  dragged: { readonly overBin: boolean } | undefined = undefined
  /** The text editor is open: for words that stand there, or for new ones. */
  writing: { readonly old: PenText | undefined } | undefined = undefined
  /** The photo can't be opened. */
  hasFailed = false
  readonly sending: Action
  #source: Blob | undefined
  #hasEnded = false
  readonly #load: PenInput['load']
  readonly #worker = this.app.get(PhotoWorker)
  readonly #haptics = this.app.platform.haptics
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, load: PenInput['load']) {
    super(app)
    this.#load = load
    this.sending = new Action(app)
    makeState(this, {
      sight: false,
      sending: false,
      marks: observableRef,
      live: observableRef,
      dragged: observableRef,
      writing: observableRef,
      send: false,
      limit: false,
      hold: false,
      inPhoto: false,
    })
  }

  get canEdit(): boolean {
    return this.sight.isPainted && !this.sending.busy && !this.isPlacing
  }

  get areBarsShown(): boolean {
    void this.grown
    return !this.live || markLength(this.live) * this.sight.place.scale <= LONG_STROKE
  }

  start(): () => void {
    this.#hasEnded = false
    void this.open()
    return () => {
      this.#hasEnded = true
      this.sight.end()
    }
  }

  async open(): Promise<void> {
    this.hasFailed = false
    try {
      const source = await this.#load()
      const picture = await this.#worker.run('openForScreen', source, PEN_LONG_SIDE)
      if (!picture) throw new Error('The photo could not be read')
      if (this.#hasEnded) return picture.close()
      this.#source = source
      if (!(await this.sight.show(picture))) throw new Error('The photo could not be painted')
    } catch {
      runInAction(() => {
        this.hasFailed = true
      })
    }
  }

  choose(choice: Partial<Pick<PenState, 'tool' | 'colour' | 'lineWidth'>>) {
    this.#haptics.selection()
    Object.assign(this, choice)
  }

  setDrawing(isDrawing: boolean) {
    this.isDrawing = isDrawing
  }

  writeCaption(caption: string) {
    this.caption = caption
  }

  begin(pixel: Point) {
    const { tool, colour } = this
    const width = LINE_WIDTHS[this.lineWidth]! / this.sight.place.scale
    if (tool === 'circle' || tool === 'arrow') {
      const start = this.inPhoto(pixel)
      this.live = { tool, colour, width, start, end: start }
    } else this.live = { tool, colour, width, points: [pixel], length: 0 }
  }

  extend(pixel: Point) {
    const { live } = this
    if (!live) return
    if (isShape(live)) this.live = { ...live, end: this.inPhoto(pixel) }
    else addPoint(live, pixel)
    this.grown += 1
  }

  drop() {
    this.live = undefined
  }

  keep() {
    const { live } = this
    const { photo, place } = this.sight
    this.live = undefined
    if (!live || !photo) return
    if (isShape(live) ? markLength(live) * place.scale > SHORTEST_SHAPE : touchesPhoto(live, photo)) {
      this.marks = [...this.marks, live]
    }
  }

  /** Words are moved and turned as a new mark in the old one's place. Answers the new one. */
  change(old: PenText, values: Partial<PenText>): PenText {
    const next = { ...old, ...values }
    this.marks = this.marks.map((mark) => (mark === old ? next : mark))
    return next
  }

  /** Words are under the finger. */
  take() {
    this.#haptics.selection()
  }

  drag(overBin: boolean) {
    if (this.dragged?.overBin !== overBin) this.dragged = { overBin }
  }

  letGo() {
    this.dragged = undefined
  }

  remove(mark: PenMark) {
    this.#haptics.medium()
    this.marks = this.marks.filter((one) => one !== mark)
  }

  write(old?: PenText) {
    if (this.canEdit) this.writing = { old }
  }

  stopWriting() {
    this.writing = undefined
  }

  async written(typed: string, colour: string): Promise<void> {
    const old = this.writing?.old
    const text = typed.trim()
    this.writing = undefined
    this.colour = colour
    if (!text) {
      if (old) this.remove(old)
      return
    }
    const { sight } = this
    const { area, place, photo } = sight
    if (!photo) return
    this.isPlacing = true
    const fontSize = old?.fontSize ?? TEXT_SIZE / place.scale
    const middle = this.inPhoto(pixelAt(place, { x: area.width / 2, y: area.height / 2 }))
    // Measured with another typeface, its lines would break elsewhere.
    const pageHas = document.fonts.load(penFont(fontSize), text)
    await Promise.allSettled([pageHas, sight.painter.run('learnLetters', pageFaces(), text)])
    runInAction(() => {
      const mark = writeText({ text, colour, fontSize, position: old?.position ?? middle }, photo, old)
      this.marks = old ? this.marks.map((one) => (one === old ? mark : one)) : [...this.marks, mark]
      this.isDrawing = false
      this.isPlacing = false
    })
  }

  undo() {
    this.#haptics.selection()
    this.marks = this.marks.slice(0, -1)
  }

  clear() {
    this.#haptics.medium()
    this.marks = []
  }

  /** After a failure all marks are still there. */
  async send(save: PenInput['save']): Promise<PenResult | undefined> {
    const { marks } = this
    const source = this.#source
    if (!source || marks.length === 0) return undefined
    return this.sending.run(async () => {
      try {
        const photo = await this.#worker.run('drawMarks', source, marks, pageFaces())
        if (!photo) throw new Error('The photo could not be read')
        // The page has gone meanwhile.
        if (this.#hasEnded) return new Refusal('')
        const drawing = { photo, caption: this.caption.trim() }
        await save?.(drawing)
        return drawing
      } catch {
        return new Refusal(this.#bhasha.configText('pen.save_failed'))
      }
    })
  }

  /** Between the whole photo and six times as large. */
  limit = (scale: number): number => {
    const { photo, area } = this.sight
    const whole = photo ? fitScale(photo, area) : 1
    return Math.min(whole * MOST_ZOOM, Math.max(whole, scale))
  }

  hold = (place: PhotoPlace): PhotoPlace => {
    const { photo, area } = this.sight
    return photo ? withoutGaps(place, photo, area) : place
  }

  inPhoto = (pixel: Point): Point => (this.sight.photo ? withinPhoto(pixel, this.sight.photo) : pixel)
}
