import { isLanguage, type Language } from '#core/config/languages.ts'
import { InApp } from '#core/InApp.ts'
import { Bhasha } from './Bhasha.ts'
import { normaliseLanguageName } from './languageName.ts'

const LAST_CHOICE = 'language'
/** Whose choice the last one is: a user's id, or LOGIN when nobody was signed in. */
const LAST_CHOICE_OWNER = 'language_owner'
const LOGIN = 'login'
const choiceOf = (userId: string) => `language:${userId}`
const shownTo = (userId: string) => `language_dikhi:${userId}`

/** Decides which language is spoken: each person's own choice, else what was shown to him last, else his shop's. */
export class BhashaProvider extends InApp {
  private readonly bhasha = this.app.get(Bhasha)
  private readonly session = this.app.session
  private readonly preferences = this.app.platform.preferences
  /** The same on the disk itself: preferences lose their last seconds with the browser. */
  private readonly kept = this.app.platform.boxes.open('language')
  /** What the phone refused to store still holds until the app closes. */
  private readonly notStored = new Map<string, string>()
  private choosing: Promise<unknown> = Promise.resolve()

  /** Before the first picture. Rejects only when no language at all can be had. */
  async start(): Promise<void> {
    if (!this.preferences.containsKey(LAST_CHOICE)) await this.restore().catch(() => {})
    if ((await this.bhasha.change(this.initialLanguage())) !== 'unavailable') return
    if ((await this.bhasha.change('en')) === 'unavailable') throw new Error('The texts of the app could not be loaded')
  }

  /** `loginSe`: chosen on the way in; it becomes the choice of whoever signs in next. false when it can't be had. */
  async setLanguage(language: Language, { loginSe = false } = {}): Promise<boolean> {
    const userId = loginSe ? undefined : this.session.getUserId()
    const change = this.bhasha.change(language)
    this.choosing = change
    const result = await change
    if (result === 'changed') {
      if (userId) {
        this.write(choiceOf(userId), language)
        this.write(shownTo(userId), language)
      }
      this.write(LAST_CHOICE_OWNER, userId ?? LOGIN)
      this.write(LAST_CHOICE, language)
    }
    return result !== 'unavailable'
  }

  /** Once the shops of a signed-in user are known; `shopLanguage` is the free text of the shop's record. */
  async applyUserLanguage(userId: string, shopLanguage?: string): Promise<void> {
    // a choice whose texts are still loading is made before the question what this user speaks
    for (let awaited: unknown; awaited !== this.choosing; await awaited) awaited = this.choosing
    if (!userId || this.session.getUserId() !== userId) return
    const chosen = this.chosenBy(userId)
    const shown = chosen ?? this.read(shownTo(userId)) ?? normaliseLanguageName(shopLanguage) ?? 'hi'
    if (shown !== this.bhasha.language && (await this.bhasha.change(shown)) !== 'changed') return
    if (chosen) this.write(choiceOf(userId), chosen)
    if (this.readText(LAST_CHOICE_OWNER) === LOGIN) this.write(LAST_CHOICE_OWNER, userId)
    this.write(shownTo(userId), shown)
  }

  private async restore(): Promise<void> {
    for (const [key, value] of await this.kept.withPrefix('')) {
      if (!this.preferences.containsKey(key)) this.preferences.setString(key, String(value))
    }
  }

  private initialLanguage(): Language {
    const userId = this.session.getUserId()
    if (!userId) return this.read(LAST_CHOICE) ?? 'en'
    return this.chosenBy(userId) ?? this.read(shownTo(userId)) ?? 'hi'
  }

  private chosenBy(userId: string): Language | undefined {
    const owner = this.readText(LAST_CHOICE_OWNER)
    const last = this.read(LAST_CHOICE)
    if (owner === LOGIN && last) return last
    return this.read(choiceOf(userId)) ?? (owner === undefined || owner === userId ? last : undefined)
  }

  private readText(key: string): string | undefined {
    return this.notStored.get(key) ?? this.preferences.getString(key)
  }

  private read(key: string): Language | undefined {
    const text = this.readText(key)
    return isLanguage(text) ? text : undefined
  }

  private write(key: string, value: string) {
    this.kept.put(key, value).catch(() => {})
    if (this.preferences.setString(key, value)) this.notStored.delete(key)
    else this.notStored.set(key, value)
  }
}
