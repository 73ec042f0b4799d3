import type { PushMessage } from './Push.ts'

/** What the service worker tells the windows of the app, and what it hears from them. */
export type PushToWindow = { readonly push: PushMessage; readonly mayShow: boolean } | { readonly tap: true }
/** `push` is as the push service would bring it. */
export type PushToWorker = { readonly push: unknown } | { readonly show: PushMessage }
