import { reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { notificationRoute, type TapData } from '#data/chat/notifications/notificationRoute.ts'
import { askToLeave } from '#kit/stack/askToLeave.ts'
import { guardMapping } from './guardMapping.ts'
import { Router } from './Router.ts'

/** Leads from a tapped notification to its place. */
export class NotificationNavigationService extends InApp {
  private readonly router = this.app.get(Router)
  private readonly links = this.app.platform.links
  /** The last tap, until there is a page of the user and he may leave it. */
  private waiting: TapData | undefined
  private isAsking = false

  constructor(app: App) {
    super(app)
    app.session.onOtherUser(() => {
      this.waiting = undefined
    })
    reaction(() => this.router.isAtWork, this.followWaiting)
  }

  handleTap = (data: TapData) => {
    const links = updateLinks(data)
    if (links.length > 0) void this.renew(links, data)
    else this.lead(data)
  }

  private async renew(links: readonly string[], data: TapData) {
    // Without a line the tap still leads into the app.
    const file = await import('#core/update/updateLink.ts').catch(() => undefined)
    const link = links.map((text) => file?.trustedUpdateUri(text)).find(Boolean)
    if (link && this.links.open(link)) return
    // After a tap on a notification a browser opens no window. The app renews itself, too.
    if (link) void this.app.platform.updates.look()
    this.lead(data)
  }

  private lead(data: TapData) {
    this.waiting = { ...data }
    this.followWaiting()
  }

  private readonly followWaiting = async (): Promise<void> => {
    if (!this.waiting || !this.router.isAtWork || this.isAsking) return
    this.isAsking = true
    const isCurrent = this.app.session.sameAsNow()
    const mayLeave = await askToLeave(this.app).finally(() => {
      this.isAsking = false
    })
    // What is left now is a tap of whoever has signed in since.
    if (!isCurrent()) return this.followWaiting()
    // He may have tapped another one meanwhile.
    const tapped = this.waiting
    this.waiting = undefined
    if (mayLeave && tapped) this.router.open(guardMapping(notificationRoute(tapped)))
  }
}

function updateLinks({ type, action_url, apk_url }: TapData): string[] {
  const isUpdate = typeof type === 'string' && /^\s*(app_update|update_app)\s*$/i.test(type)
  return isUpdate ? [action_url, apk_url].filter((link) => typeof link === 'string') : []
}
