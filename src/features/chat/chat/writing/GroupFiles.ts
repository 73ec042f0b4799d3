import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { albumMessages } from '#data/chat/chat/albumMessages.ts'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { KeptTrays } from '#data/papers/precheck/KeptTrays.ts'
import { sendTrayPages } from '#data/papers/precheck/sendTrayPages.ts'
import { trayScreen } from '#features/papers/tray/screens.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { open } from '#kit/stack/open.tsx'
import { snack, snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { GroupState } from '../GroupState.ts'
import { askSource } from './askSource.tsx'
import { PickedFiles } from './PickedFiles.ts'
import { KeptPreviews, PreviewRun } from './PreviewRun.ts'
import type { ReplyTicket } from './ReplyTarget.ts'

export type Source = 'camera' | 'gallery' | 'file'

/** What photos and papers answer. The ticket is given back when they have gone. */
export interface Answering {
  readonly replyToId?: string | undefined
  readonly ticket?: ReplyTicket | undefined
}

interface Going extends Answering {
  readonly caption: string
  /** Given twice, the same file is still one message. */
  readonly idOf?: (path: string) => string
}

const PDF_ANSWER_MS = 1500

/** The way of photos and papers into a group: from where they come, through tray or preview, into the outbox. */
export class GroupFiles extends InApp {
  readonly group: GroupState
  readonly #config = this.app.get(AppConfig)
  readonly #picked = this.app.get(PickedFiles)
  /** The trays and previews of this group, until they have let go of their photos. */
  readonly #shown = new Set<Promise<unknown>>()

  constructor(app: App, group: GroupState) {
    super(app)
    this.group = group
    makeState(this, { group: false, offers: false })
  }

  /** In the order of the sheet. */
  get sources(): readonly Source[] {
    return this.takesPdfs ? ['camera', 'gallery', 'file'] : ['camera', 'gallery']
  }

  /** By the clock of this very moment. */
  offers(source: Source): boolean {
    this.group.pdfs.check()
    return this.sources.includes(source)
  }

  /** `source`: he has said already from where. */
  async attach(source?: Source, answering: Answering = this.answering): Promise<void> {
    try {
      await this.attachFrom(source, answering)
    } catch (error) {
      // What it needs isn't on the phone yet, and can't be had without a network.
      AppLogger.error('Nothing could be attached', error)
      snack(this.app.get(Bhasha).of(commonTexts).noInternet, { tone: 'error' })
    }
  }

  private async attachFrom(source: Source | undefined, answering: Answering): Promise<void> {
    const { group } = this
    group.composer.blur()
    if (!source || source === 'file') void group.pdfs.refresh()
    const from = source ?? (await (group.opened.askSource ?? askSource)(this))
    if (!from || !group.isCurrent) return
    if (typeof from === 'object') return void from.onPick()
    const hasTray = from !== 'file' && this.hasTray
    // The tray has a camera of its own, which takes many pages in a row.
    if (hasTray && from === 'camera') return this.openCamera(answering)
    const paths = await this.#picked.pick(from, group.title).catch((error: unknown) => {
      // The browser's word for a part of the app that isn't on the phone yet.
      if (error instanceof TypeError) throw error
      snack(this.app.get(Bhasha).configText('tray.pick_failed'), { tone: 'error' })
      return []
    })
    if (!paths.length) return
    if (hasTray) return this.openTray(paths, answering)
    const preview = new PreviewRun(this.app, this, answering)
    // Until this ends, a tap on the same button does nothing.
    await Promise.race([this.show(preview.open(paths, '')), preview.left])
  }

  /** Photos of papers that somebody asked for, or the first ones of a new shop. */
  async answerWithPhotos(message?: ChatMessage): Promise<void> {
    const answering = message ? { replyToId: message.id } : this.answering
    if (this.hasTray) await this.openCamera(answering)
    else await this.attach(undefined, answering)
  }

  /** Shows them once more before they go. Also for files that other apps have shared. */
  preview(
    paths: readonly string[],
    { caption = '', onKept, ...answering }: Partial<Going> & { onKept?: () => unknown } = this.answering,
  ): Promise<void> {
    return this.show(new PreviewRun(this.app, this, answering).open(paths, caption, onKept))
  }

  /**
   * Ends when all of them are in the outbox, where nothing can lose them. Answers which have gone: PDFs stay behind
   * where the group doesn't take them.
   */
  async send(paths: readonly string[], { caption, replyToId, ticket, idOf }: Going): Promise<readonly string[]> {
    const { group } = this
    const app = this.app
    if (paths.some(chatIsPdfPath)) {
      await Promise.race([group.pdfs.refresh(), app.platform.clock.wait(PDF_ANSWER_MS)])
      group.pdfs.check()
    }
    const going = this.takesPdfs ? paths : paths.filter((path) => !chatIsPdfPath(path))
    const files = going.map((path) => ({ path, clientMsgId: idOf?.(path) ?? crypto.randomUUID() }))
    await app.get(ChatOutbox).enqueue(albumMessages({ groupId: group.group.id, replyToId, caption, files }))
    group.reply.drop(ticket)
    if (going.length) group.hasWritten()
    return going
  }

  /** What stood in a tray or preview of this group when the page died, or when he was led elsewhere. */
  async bringBack(): Promise<void> {
    const { id } = this.group.group
    await Promise.allSettled(this.#shown)
    const { notes } = this.app.get(KeptPreviews)
    const previewed = await notes.left(id)
    if (previewed.length && this.group.isCurrent) {
      const { caption = '', replyToId } = notes.known(previewed[0]!) ?? {}
      await this.preview(previewed, { caption, replyToId })
    }
    // The older looks have no tray: those photos wait for the newer one.
    if (this.group.opened.askSource) return
    const { paths, ...left } = await this.leftInTray({ butPutAside: true })
    if (paths.length && this.group.isCurrent) await this.openTray(paths, { ...left, hasComeBack: true })
  }

  private get answering(): Answering {
    const ticket = this.group.reply.ticket()
    return { ticket, replyToId: ticket?.message.id }
  }

  private get takesPdfs(): boolean {
    return this.group.pdfs.allowed && may(this.group.role, 'attachPdfs')
  }

  private get hasTray(): boolean {
    const isOn = this.#config.feature('sale_tray') && this.#config.feature('chat_photo_tray')
    return Boolean(this.group.group.shopId) && isOn && !this.group.opened.askSource
  }

  private show<T>(shown: Promise<T>): Promise<T> {
    const ended = shown.finally(() => this.#shown.delete(ended))
    this.#shown.add(ended)
    return ended
  }

  /** To photograph more, or first to go on with the photos that lie in the tray already. */
  private async openCamera(answering: Answering): Promise<void> {
    const { paths, ...left } = await this.leftInTray({ answered: answering.replyToId })
    if (!this.group.isCurrent) return
    // The notice that they are kept would cover the button that sends them.
    if (paths.length) snacks.hide()
    await this.openTray(paths, { ...answering, ...left })
  }

  /** What was left in a tray of this group. Photos that answer different messages never come back together. */
  private async leftInTray({ answered, butPutAside }: { answered?: string | undefined; butPutAside?: boolean }) {
    const trays = this.app.get(KeptTrays)
    const left = (await trays.left(this.group.group.id)).map((path) => ({ path, ...trays.known(path) }))
    const all = left.filter(({ isPutAside }) => !(butPutAside && isPutAside))
    const replyToId = answered ?? all[0]?.replyToId
    const pages = all.filter((page) => page.replyToId === replyToId)
    return { paths: pages.map(({ path }) => path), replyToId, caption: pages[0]?.caption }
  }

  private async openTray(
    initialPaths: readonly string[],
    { replyToId, ticket, caption, hasComeBack = false }: Partial<Going> & { hasComeBack?: boolean } = {},
  ): Promise<void> {
    const { group } = this
    const app = this.app
    const isSameSession = app.session.sameAsNow()
    const { id: groupId, shopId = '' } = group.group
    const pages = await this.show(
      open(trayScreen, {
        groupId,
        shopId,
        shopLabel: group.title,
        initialPaths,
        initialCaption: caption,
        hasComeBack,
        replyToId,
        normalPhotoMode: !replyToId,
      }),
    )
    // What stays in a tray after a sign-out waits there for its owner.
    if (!pages?.length || !isSameSession()) return
    try {
      await sendTrayPages(app, { groupId, replyToId, pages })
    } catch {
      snack(app.get(Bhasha).of(photoTexts).noRoom, { tone: 'error' })
      const paths = pages.map(({ path }) => path)
      return this.openTray(paths, { replyToId, ticket, caption: pages[0]?.caption })
    }
    group.reply.drop(ticket)
    group.hasWritten()
  }
}
