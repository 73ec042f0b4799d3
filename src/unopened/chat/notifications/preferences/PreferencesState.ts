import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { NotificationService } from '#data/chat/notifications/NotificationService.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import {
  type Channel,
  type NotificationPreferences,
  preferencesJson,
  type ReminderSettings,
  readPreferences,
  readStoredPreferences,
  usualPreferences,
} from '#unopened/chat/notifications/NotificationPreferences.ts'

/**
 * What a person wants to be told of, while he changes it. The whole record is sent, so nothing can be changed before
 * the server's own has come: the usual one in its place would silence him, or wake him at night.
 */
export class PreferencesState extends InApp {
  readonly stored: Load<NotificationPreferences>
  readonly saving: Action
  readonly enabling: Action
  private changed: NotificationPreferences | undefined = undefined
  readonly #server = this.app.get(NotificationService)
  #underway: Promise<unknown> = Promise.resolve()

  constructor(app: App) {
    super(app)
    this.saving = new Action(app)
    this.enabling = new Action(app)
    this.stored = new Load(app, async () => {
      const answer = await this.#server.fetchNotificationPreferences(readPreferences)
      return answer.success ? (answer.data ?? usualPreferences()) : answer
    })
    makeState<this, 'changed'>(this, { stored: false, saving: false, enabling: false, changed: observableRef })
  }

  get record(): NotificationPreferences | undefined {
    return this.changed ?? this.stored.value
  }

  get hasChanges(): boolean {
    return this.changed !== undefined
  }

  change(part: Partial<NotificationPreferences>) {
    if (!this.record) return
    this.app.platform.haptics.selection()
    this.changed = { ...this.record, ...part }
  }

  /** Only this one: a page that shows others needn't show them as they are. */
  changeChannel(channel: Channel, isOn: boolean) {
    if (this.record) this.change({ channels: { ...this.record.channels, [channel]: isOn } })
  }

  changeReminder(at: number, part: Partial<ReminderSettings>) {
    const reminders = this.record?.reminders.map((one, place) => (place === at ? { ...one, ...part } : one))
    this.change({ reminders })
  }

  /** Asks the user, so call it from his tap. false: he isn't reached on this phone, and nothing has changed. */
  async enablePush(): Promise<boolean | undefined> {
    const isReached = await this.enabling.run(() => this.app.get(FCMService).enable())
    if (isReached) this.changeChannel('push', true)
    return isReached
  }

  /** false: it has failed, and `saving.error` says why. undefined: there was nothing to do. */
  async save(): Promise<boolean | undefined> {
    const sent = this.changed
    if (!sent || this.saving.busy) return undefined
    const saving = this.saving.run(async () => {
      const { success } = await this.#server.updateNotificationPreferences(preferencesJson(sent), readStoredPreferences)
      return success || new Refusal('Failed to save preferences to server')
    })
    this.#underway = saving
    const isSaved = await saving
    if (!this.saving.isCurrent) return undefined
    if (!isSaved) return false
    runInAction(() => {
      this.stored.take(sent)
      // What was changed meanwhile is still to be sent.
      if (this.changed === sent) this.changed = undefined
    })
    return true
  }

  /** The same for whoever leaves: it waits for what is being sent, and sends what is left. */
  async saveAll(): Promise<boolean | undefined> {
    await this.#underway
    return this.hasChanges ? this.save() : true
  }
}
