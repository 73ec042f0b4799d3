import type { Windows } from './Windows.ts'

/** One channel for all topics: a second one in the same window would hear the first. */
export function browserWindows(): Windows {
  const channel = new BroadcastChannel('brevanto')
  return {
    post: (topic, message) => channel.postMessage({ topic, message }),
    hear: (topic, listener) => {
      const hear = ({ data }: MessageEvent<{ topic: string; message: unknown }>) => {
        if (data.topic === topic) listener(data.message)
      }
      channel.addEventListener('message', hear)
      return () => channel.removeEventListener('message', hear)
    },
  }
}
