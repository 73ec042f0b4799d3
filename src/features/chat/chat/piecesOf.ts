import { createElement, Fragment } from 'react'
import type { App } from '#core/App.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { messageKey } from '#data/chat/chat/notices/Notices.ts'
import type { BubblePieces } from '#kit/chat/bubble/BubblePieces.ts'
import type { CardsFile } from './MessageCards.ts'
import type { OpenGroup } from './OpenGroup.ts'

const files = Object.values(import.meta.glob<CardsFile>('/src/features/**/*.cards.tsx', { eager: true }))
const byKey = new Map(files.flatMap((file) => Object.entries(file.default ?? {})))
const forAny = files.flatMap(({ inAnyMessage }) => inAnyMessage ?? [])

/** What all subjects draw in a message. Several may have buttons, and pieces under it; one has its card. */
export function piecesOf(message: ChatMessage, group: OpenGroup, app: App): BubblePieces {
  const ofKind = byKey.get(messageKey(message.metadata) ?? '')
  const drawn = [ofKind, ...forAny].map((draw) => draw?.(message, group, app) || {})
  const all = (place: 'buttons' | 'under') => {
    const pieces = drawn.flatMap((one) => one[place] || [])
    return pieces.length > 0 && createElement(Fragment, null, ...pieces)
  }
  return Object.assign({}, ...drawn, { buttons: all('buttons'), under: all('under') })
}
