/*
 * Keeps feedback as a JSON list of JSON texts under one key of the preferences. Adding reads the
 * whole list, appends and writes it back.
 */
import { InApp } from '#core/InApp.ts'
import { localTime } from '#core/time/wireTime.ts'

const KEY = 'ai_feedback_entries'
const FULL = 200
const KEPT = 100

/** The finished flow. */
export type AIFlowType = 'stock_setup' | 'daily_sales' | 'purchase_entry'

interface Feedback {
  readonly flowType: AIFlowType
  readonly rating: number
  readonly tags: readonly string[]
  readonly comment: string
}

/** What users thought of the AI. It stays on this phone. */
export class AIFeedbackEntries extends InApp {
  private readonly preferences = this.app.platform.preferences
  private readonly clock = this.app.platform.clock

  add({ flowType, rating, tags, comment }: Feedback) {
    const entry = {
      id: crypto.randomUUID(),
      flow_type: flowType,
      rating,
      tags,
      comment: comment.trim() || null,
      timestamp: localTime(this.clock.now()),
    }
    const before = this.read()
    const all = [...before, JSON.stringify(entry)]
    // Cuts rarely instead of on each add: with 200 stored, the next one leaves 99 old and itself,
    // and the list may then grow to 200 again.
    this.preferences.setString(KEY, JSON.stringify(before.length < FULL ? all : all.slice(-KEPT)))
  }

  /** Each entry as its JSON text. */
  read(): readonly string[] {
    try {
      // Valid JSON that isn't a list counts as empty too, and the next `add` overwrites it.
      const stored: unknown = JSON.parse(this.preferences.getString(KEY, '[]'))
      return Array.isArray(stored) ? stored : []
    } catch {
      return []
    }
  }
}
