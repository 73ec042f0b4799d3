/*
 * Gathers once, at import, what the cards files export, and merges for each message what their
 * draw functions return.
 */
import { createElement, Fragment } from 'react'
import type { App } from '#core/App.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { messageKey } from '#data/chat/notices/Notices.ts'
import type { BubblePieces } from '#kit/chat/bubble/BubblePieces.ts'
import type { CardsFile } from './MessageCards.ts'
import type { OpenGroup } from './OpenGroup.ts'

const files = Object.values(import.meta.glob<CardsFile>('../*/*.cards.tsx', { eager: true }))
/**
 * A key given by two files goes to the later one.
 */
const byKey = new Map(files.flatMap((file) => Object.entries(file.default ?? {})))
const forAny = files.flatMap(({ inAnyMessage }) => inAnyMessage ?? [])

/** What all subjects draw in a message. Several may have buttons, one has its card. */
export function piecesOf(message: ChatMessage, group: OpenGroup, app: App): BubblePieces {
  const ofKind = byKey.get(messageKey(message.metadata) ?? '')
  // A missing draw function or an empty result counts as {}.
  const drawn = [ofKind, ...forAny].map((draw) => draw?.(message, group, app) || {})
  const buttons = createElement(Fragment, null, ...drawn.map((pieces) => pieces.buttons))
  // Later pieces replace earlier ones of the same name; the joined buttons come last, or just one
  // subject's would remain.
  return Object.assign({}, ...drawn, { buttons })
}
