import { compareStructural, reaction, when } from 'mobx'
import { endAll } from '#core/async/endAll.ts'
import { painted } from '#core/async/painted.ts'
import { InApp } from '#core/InApp.ts'
import { haveNewFigures, isAccountsGroup } from '#data/chat/chat/groupsOfShops.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { BhashaProvider } from '#l10n/BhashaProvider.ts'
import { HomeActions } from './HomeActions.ts'
import { HomeState } from './HomeState.ts'
import { InboxState } from './InboxState.ts'
import { LinkFollower } from './LinkFollower.ts'

const TRY_AGAIN_MS = 15_000

interface ShopsOfGroups {
  readonly all: string
  /** The shops of groups that the list of shops lacks, once it is there. */
  readonly missing: string
}

/** Everything of the home that belongs to one sign-in. The next one gets another. */
export class ShellState extends InApp {
  readonly home: HomeState = new HomeState(this.app)
  readonly inbox: InboxState = new InboxState(this.app, this.home)
  readonly actions: HomeActions = new HomeActions(this.app, this.home, this.inbox)
  readonly links: LinkFollower = new LinkFollower(this.actions)
  private readonly session = this.app.session
  private readonly shops = this.app.get(ShopSelectionProvider)
  private readonly bhasha = this.app.get(BhashaProvider)
  private isLanguageApplied = false
  private hasServices = false

  /** While the home is on the screen; the answer ends it. */
  start = (): (() => void) => {
    const { connectivity, clock } = this.app.platform
    const ends = [
      this.home.start(),
      this.inbox.start(),
      this.links.start(),
      when(() => this.shops.hasLoaded, this.applyLanguage),
      when(() => this.inbox.isWhole, this.startServices),
      // Whoever was moved to another shop gets its groups first. In the old one everything would be refused.
      reaction(this.shopsOfGroups, this.followGroups, { equals: compareStructural }),
      reaction(() => this.home.role, this.renewShops),
      // Colleagues send and approve sales while he looks at his chats.
      reaction(this.accountsGroups, (groups, before) => {
        if (groups && before && haveNewFigures(groups, before)) void this.home.countPendingSales()
      }),
      connectivity.onChange(this.tryAgain),
      // Many a phone tells nothing of a network that works again.
      clock.every(TRY_AGAIN_MS, this.tryAgain),
    ]
    void this.load()
    return endAll(ends)
  }

  /** After a failure, and when the list is pulled down. */
  reload = async (): Promise<void> => {
    const groups = this.inbox.refresh({ force: true })
    this.renewShops()
    const { AppConfigService } = await import('#core/config/AppConfigService.ts')
    void this.app.get(AppConfigService).fetch('pull')
    this.home.recheckSteps()
    await Promise.all([groups, this.count()])
  }

  /** The groups follow by themselves, and all that a pull asks would cost an owner twenty calls each time. */
  comeBack = async (): Promise<void> => {
    this.renewShops()
    await this.count()
  }

  /** Somebody may have been moved to another shop since. */
  renewShops = () => void this.shops.loadShops()

  private readonly count = () => Promise.all([this.home.countPendingSales(), this.home.countCash()])

  private readonly shopsOfGroups = (): ShopsOfGroups => {
    const ids = [...new Set(this.inbox.store.groups.groups.flatMap(({ shopId }) => shopId || []))].sort()
    const { hasLoaded, dukaanein } = this.shops
    return { all: ids.join(), missing: hasLoaded ? ids.filter((id) => !dukaanein.has(id)).join() : '' }
  }

  /** A shop that stays missing is asked for once. */
  private readonly followGroups = (now: ShopsOfGroups, before: ShopsOfGroups) => {
    const isOther = before.all !== '' && now.all !== before.all
    if (isOther || (now.missing !== '' && now.missing !== before.missing)) this.renewShops()
  }

  /** Nothing until all has been counted once. */
  private readonly accountsGroups = () => {
    const { isWhole, store } = this.inbox
    return isWhole ? store.groups.groups.filter(isAccountsGroup) : undefined
  }

  /** What is missing comes by itself as soon as it can. */
  private readonly tryAgain = () => {
    const { connectivity, lifecycle } = this.app.platform
    if (this.inbox.isWhole) {
      void this.startServices()
      void this.inbox.loadServerTexts()
    }
    const isMissing = this.inbox.store.groups.hasFailed || this.shops.failure
    if (isMissing && connectivity.kind !== 'none' && lifecycle.state === 'front') void this.reload()
  }

  private async load() {
    // On a slow line the list needs it for itself.
    const groups = this.inbox.store.refresh()
    void this.shops.ensureLoaded()
    // Last time's list needs them at once, and the phone has had them since.
    if (this.inbox.store.visible.length > 0) void painted().then(this.inbox.loadServerTexts)
    await groups
    await painted()
    void this.inbox.loadServerTexts()
    await Promise.all([this.count(), this.inbox.fetchPreviews()])
    this.inbox.finish()
  }

  private readonly applyLanguage = () => {
    const userId = this.session.getUserId()
    if (this.isLanguageApplied || !userId) return
    this.isLanguageApplied = true
    const shop = this.shops.selectedShop ?? this.shops.shops[0]
    void this.bhasha.applyUserLanguage(userId, shop?.language)
  }

  /** They run on while another page lies over the home, until somebody else signs in. */
  private readonly startServices = async () => {
    const isSame = this.session.sameAsNow()
    const file = await import('./slots.ts').catch(() => undefined)
    const [tenantId, userId] = [this.session.getTenantId(), this.session.getUserId()]
    if (!file || !isSame() || this.hasServices || !tenantId || !userId) return
    this.hasServices = true
    const ends = file.slots.services.map((start) => start(this.app, { tenantId, userId }))
    ends.push(this.session.onChange(endAll(ends)))
  }
}
