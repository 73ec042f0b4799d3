import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { CashCountReceipt } from '#data/money/cash/count/CashCountReceipt.ts'
import { type CashCountScope, cashCountScope } from '#data/money/cash/count/CashCountScope.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { Loaded } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** The longest time that a notice can wait for a tap. */
const FOR_EVER = 2 ** 31 - 1
const REFRESH_MS = 15_000

export const countPanel = new Loaded<{ count: GroupCount; scope: CashCountScope }>(() => import(`./CashCountPanel.tsx`))

/** Counting cash inside a group: opens and closes the panel, and sees to it that the message about the count shows. */
export class GroupCount extends InApp {
  /** Whose cash is counted; undefined while the panel is closed. */
  scope: CashCountScope | undefined = undefined
  /** Set by the panel once it is shown: it has to save the count before it closes. */
  onLeave: (() => unknown) | undefined
  readonly #group: OpenGroup
  #isOpening = false

  constructor(app: App, group: OpenGroup) {
    super(app)
    this.#group = group
    makeState(this, { scope: observableRef, onLeave: false })
  }

  get title(): string {
    return this.#group.title
  }

  async open(): Promise<void> {
    if (this.scope || this.#isOpening) return
    this.#isOpening = true
    try {
      await countPanel.load()
      const { session } = this.app
      if (!this.#group.isCurrent) return
      runInAction(() => {
        this.scope = cashCountScope(session, this.#group.group)
      })
    } catch (error) {
      AppLogger.error('The cash count could not be opened', error)
      if (this.#group.isCurrent) snack(this.#says('count.open_failed'), { tone: 'error' })
    } finally {
      this.#isOpening = false
    }
  }

  leave() {
    if (this.onLeave) void this.onLeave()
    else this.close()
  }

  close() {
    this.scope = undefined
  }

  /** Called when the server has the count. The group's message about it may be there already, or take a while. */
  async recorded(receipt: CashCountReceipt, scope: CashCountScope): Promise<void> {
    // The user may have left the panel while the count was sent, and opened it again for the next one.
    if (this.scope === scope) this.close()
    if (!this.#group.isCurrent) return
    snack(this.#says('count.saved'), { tone: 'success', ms: 2000 })
    await this.#refresh()
    this.#offerRefresh(receipt)
  }

  #offerRefresh(receipt: CashCountReceipt) {
    if (!this.#group.isCurrent || this.#group.messageWithId(receipt.messageId)) return
    const again = async () => {
      await this.#refresh()
      this.#offerRefresh(receipt)
    }
    const action = { label: this.#says('count.refresh_chat'), onTap: () => void again() }
    snack(this.#says('count.saved'), { ms: FOR_EVER, action })
  }

  #refresh = (): Promise<unknown> =>
    Promise.race([this.#group.refresh().catch(() => {}), this.app.platform.clock.wait(REFRESH_MS)])

  #says = (key: string): string => this.app.get(Bhasha).configText(key)
}
