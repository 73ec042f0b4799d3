import type { App } from '#core/App.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'

/** What the phone refused to store, kept until it takes it. */
class UnstoredDrafts {
  readonly texts = new Map<string, string>()
}

/** The text that somebody has begun to write in a group. It outlives the page, and his sign-out. */
export class ChatTextDraft {
  private readonly key: string
  private readonly preferences: Preferences
  private readonly unstored: Map<string, string>

  constructor(app: App, scope: { tenantId: string; userId: string; groupId: string }) {
    const parts = [scope.tenantId, scope.userId, scope.groupId]
    if (parts.some((part) => !part)) throw new Error('Draft scope must be complete')
    this.key = ['chat_text_draft:v1', ...parts.map(encodeURIComponent)].join(':')
    this.preferences = app.platform.preferences
    this.unstored = app.get(UnstoredDrafts).texts
  }

  read(): string {
    return this.unstored.get(this.key) ?? this.preferences.getString(this.key, '')
  }

  /** false when the phone has no room for it: the text is then lost with the page. */
  save(text: string): boolean {
    const isStored = text ? this.preferences.setString(this.key, text) : this.preferences.remove(this.key)
    if (isStored) this.unstored.delete(this.key)
    else this.unstored.set(this.key, text)
    return isStored
  }
}
