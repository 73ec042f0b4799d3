/** What a service worker has and a page hasn't. TypeScript's own names for it would change those of the page. */
interface WorkerEvent extends Event {
  waitUntil(work: Promise<unknown>): void
}

interface InstallEvent extends WorkerEvent {
  /** Newer browsers let requests by that the worker has no answer to. */
  addRoutes?(route: { condition: { urlPattern: string }; source: 'network' }): Promise<void>
}

interface FetchEvent extends WorkerEvent {
  readonly request: Request
  respondWith(answer: Promise<Response>): void
}

interface MessageToWorker extends WorkerEvent {
  readonly data: unknown
}

interface PushEvent extends WorkerEvent {
  readonly data: { json(): unknown } | null
}

interface NotificationEvent extends WorkerEvent {
  readonly notification: Notification
  /** Which of its buttons; "" for the notification itself. */
  readonly action: string
}

/** A window of the app, as its service worker sees it. */
export interface AppWindow {
  readonly focused: boolean
  readonly visibilityState: DocumentVisibilityState
  postMessage(message: unknown, transfer?: Transferable[]): void
  focus(): Promise<unknown>
}

interface WorkerEvents {
  install: InstallEvent
  activate: WorkerEvent
  fetch: FetchEvent
  message: MessageToWorker
  push: PushEvent
  notificationclick: NotificationEvent
}

export interface WorkerScope {
  readonly registration: ServiceWorkerRegistration
  readonly clients: {
    claim(): Promise<void>
    matchAll(which: { type: 'window'; includeUncontrolled: boolean }): Promise<readonly AppWindow[]>
    openWindow(address: string): Promise<unknown>
  }
  skipWaiting(): Promise<void>
  addEventListener<Name extends keyof WorkerEvents>(name: Name, hear: (event: WorkerEvents[Name]) => void): void
}
