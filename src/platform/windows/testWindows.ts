import type { Windows } from './Windows.ts'

/** Each call to the answer makes one more window of the same phone. */
export function testPhoneWindows(): () => Windows {
  const all: { window: object; topic: string; listener: (message: unknown) => void }[] = []
  return () => {
    const window = {}
    return {
      post: (topic, message) => {
        const copy = structuredClone(message)
        for (const heard of [...all]) if (heard.window !== window && heard.topic === topic) heard.listener(copy)
      },
      hear: (topic, listener) => {
        const entry = { window, topic, listener }
        all.push(entry)
        return () => void all.splice(all.indexOf(entry), 1)
      },
    }
  }
}
