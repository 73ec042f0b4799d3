import { reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { notificationRoute, type TapData } from '#data/notifications/notificationRoute.ts'
import type { Links } from '#platform/share/Share.ts'
import { guardMapping } from './guardMapping.ts'
import { Router } from './Router.ts'
import { trustedUpdateUri } from './slots.ts'

/** Leads from a tapped notification to its place. */
export class NotificationNavigationService {
  private readonly router: Router
  private readonly links: Links
  /** The last tap that came before a page of the user was there. */
  private waiting: TapData | undefined

  constructor(app: App) {
    this.router = app.get(Router)
    this.links = app.platform.links
    app.session.onOtherUser(() => {
      this.waiting = undefined
    })
    reaction(() => this.router.isAtWork, this.followWaiting)
  }

  handleTap = (data: TapData) => {
    const link = updateLink(data)
    if (link) {
      this.links.open(link)
      return
    }
    this.waiting = { ...data }
    this.followWaiting()
  }

  private readonly followWaiting = () => {
    if (!this.waiting || !this.router.isAtWork) return
    const place = guardMapping(notificationRoute(this.waiting))
    this.waiting = undefined
    this.router.open(place)
  }
}

function updateLink({ type, action_url, apk_url }: TapData): string | undefined {
  const isUpdate = typeof type === 'string' && /^\s*(app_update|update_app)\s*$/i.test(type)
  const links = isUpdate ? [action_url, apk_url] : []
  return links.map((link) => typeof link === 'string' && trustedUpdateUri(link)).find(Boolean) || undefined
}
