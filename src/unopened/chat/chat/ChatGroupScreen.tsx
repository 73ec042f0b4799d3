/*
 * Shows one group as its own page; going back closes it, leaving the group closes it with 'left'.
 */
import type { ScreenProps } from '#kit/stack/Door.ts'
import { ClassicChat } from './ClassicChat.tsx'
import type { OlderChat } from './screens.ts'

export default function ChatGroupScreen({ close, ...chat }: ScreenProps<OlderChat, 'left'>) {
  return <ClassicChat {...chat} onBack={close} onLeft={() => close('left')} />
}
