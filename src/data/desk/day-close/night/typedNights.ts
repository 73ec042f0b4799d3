import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import type { NightFields } from './NightDraft.ts'
import type { NightScope } from './NightScope.ts'
import { readNightFields } from './PendingNight.ts'

const HOURS_KEPT = 7 * 24

interface TypedNight {
  readonly fields: NightFields
  /** The version of the night that they change; none where it had none. */
  readonly replaces?: string | undefined
  readonly savedAt: Date
}

/** Forms that were begun and never sent: notes are counted once, and a phone call may end the app. */
export const typedNights = (app: App) =>
  new DraftBox<TypedNight>(app, 'night_forms', {
    read: (json) => ({
      fields: json.object('fields', readNightFields)!,
      replaces: json.text('replaces'),
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= HOURS_KEPT,
  })

export const typedNightKey = ({ userId, groupId, shopId, businessDay }: NightScope): string =>
  `${userId}:${groupId}/${shopId}/${businessDay}`
