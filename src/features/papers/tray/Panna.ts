import { observableRef } from 'mobx'
import { makeState } from '#core/makeState.ts'
import { type KaagazPehchan, unknownPaper } from '#data/papers/paper/KaagazPehchan.ts'
import type { PhotoRegion, TrayServerJawab } from '#data/papers/precheck/TrayServerJawab.ts'

/** What the phone itself says of a photo: fine, blurred, too dark, too bright, or too pale. */
export type TrayNateeja = 'theek' | 'a2' | 'a3Andhera' | 'a3Chamak' | 'a5'

/** A page that goes as an ordinary photo. Only this file counts, in this session. */
export interface NormalPhotoSelection {
  readonly path: string
  readonly sha256: string
  readonly sessionGeneration: number
}

interface PannaOptions {
  readonly binarised?: boolean
  readonly fromGuidedCamera?: boolean
  /** From a tray that a dead page has left. */
  readonly clientMsgId?: string
  readonly operationId?: string | undefined
}

/** One page in the tray. What it may do now is told by `pageState`. */
export class Panna {
  /** Counts up: checks run in this order. */
  readonly pageId: number
  path: string
  /** Of the message that it becomes. Another photo is another message. */
  clientMsgId: string
  /** How the server knows the last check of this photo. */
  operationId: string | undefined
  /** From before the app died: what it answers is paid for already. */
  earlierOperation: string | undefined
  /** Rises with every change of the photo or of its check: what began before it is void. */
  version = 0
  phoneResult: TrayNateeja | undefined = undefined
  serverReply: TrayServerJawab | undefined = undefined
  serverChecking = false
  /** The check was cut off when the app went to the background. */
  interrupted = false
  paper: KaagazPehchan = unknownPaper
  /** Almost pure black and white, and such pages aren't taken. */
  binarised: boolean
  fromGuidedCamera: boolean
  normalPhoto: NormalPhotoSelection | undefined = undefined
  /** The server sees no page here, and ordinary photos may be sent. */
  offerNormalPhoto = false
  /** Of the bytes in which the server saw no page. */
  checkedSourceSha: string | undefined = undefined
  /** The user wants it checked, whatever the server thinks it is. */
  saleChecksChosen = false
  /** The user has seen the photo. */
  shown = false
  /** Or has seen it among the others. */
  shownSmall = false
  /** Places that the phone has found by itself, by the mark that they belong to. */
  fieldBoxes: Readonly<Record<string, PhotoRegion>> = {}
  /** The `version` for which they were looked for. */
  boxesVersion: number | undefined = undefined
  retakes = 0
  /** Checks in a row that ended held; retakes and edits keep it. */
  redsInARow = 0
  sendAnyway = false

  constructor(pageId: number, path: string, options: PannaOptions = {}) {
    this.pageId = pageId
    this.path = path
    this.binarised = options.binarised ?? false
    this.fromGuidedCamera = options.fromGuidedCamera ?? false
    this.clientMsgId = options.clientMsgId ?? crypto.randomUUID()
    this.operationId = options.operationId
    this.earlierOperation = options.operationId
    makeState(this, {
      pageId: false,
      paper: observableRef,
      serverReply: observableRef,
      normalPhoto: observableRef,
      fieldBoxes: observableRef,
    })
  }

  get photo(): string {
    return this.path.slice(this.path.lastIndexOf('/') + 1)
  }

  /** Another photo in the same place. */
  replace(path: string, { binarised, isRetake }: { readonly binarised: boolean; readonly isRetake: boolean }) {
    this.path = path
    this.clientMsgId = crypto.randomUUID()
    this.operationId = undefined
    this.earlierOperation = undefined
    this.binarised = binarised
    if (isRetake) this.retakes += 1
    this.normalPhoto = undefined
    this.saleChecksChosen = false
    this.shown = false
    this.shownSmall = false
    this.checkAgain()
  }

  /** Forgets what the last check said. */
  checkAgain() {
    this.phoneResult = undefined
    this.serverReply = undefined
    this.serverChecking = false
    this.checkedSourceSha = undefined
    this.offerNormalPhoto = false
    this.fieldBoxes = {}
    this.sendAnyway = false
    this.interrupted = false
    this.version += 1
  }
}
