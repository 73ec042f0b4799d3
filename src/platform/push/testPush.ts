import type { Push, PushListener, PushMessage } from './Push.ts'

interface TestPush extends Push {
  /** What the phone answers; tests change it. */
  isSupported: boolean
  allowed: NotificationPermission
  /** What its user says when he is asked. */
  answer: NotificationPermission
  /** undefined when there is none. */
  current: string | undefined
  readonly shown: PushMessage[]
  /** As the service worker tells the page. */
  arrive(message: Partial<PushMessage>, mayShow?: boolean): void
  tap(): void
}

/** Its n-th token is "push-n". */
export function testPush(): TestPush {
  const listeners = new Set<PushListener>()
  let made = 0
  const push: TestPush = {
    isSupported: true,
    allowed: 'granted',
    answer: 'granted',
    current: undefined,
    shown: [],
    arrive: (message, mayShow = true) => {
      for (const { onMessage } of listeners) onMessage?.({ id: '', data: {}, ...message }, mayShow)
    },
    tap: () => {
      for (const { onTap } of listeners) onTap()
    },
    supported: async () => push.isSupported,
    permission: async () => push.allowed,
    ask: async () => {
      push.allowed = push.answer
      return push.allowed
    },
    token: async () => {
      push.current ??= `push-${++made}`
      return push.current
    },
    deleteToken: async () => {
      push.current = undefined
    },
    listen: async (listener) => void listeners.add(listener),
    show: async (message) => void push.shown.push(message),
    clear: async () => void push.shown.splice(0),
  }
  return push
}
