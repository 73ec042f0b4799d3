import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { type ProfileChange, profileCalls } from '#data/people/account/profileCalls.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'

const NO_NAME = 'First name is required.'
const NOT_SAVED = 'Your profile could not be saved. Please try again.'

/** What somebody changes of himself. It is shown as the server has it, never as it was typed. */
export class ProfileState extends InApp {
  isEditing = false
  firstName = ''
  lastName = ''
  /** No other call of the server tells it: known only once it was saved here. */
  address = ''
  typedAddress = ''
  readonly saving: Action
  readonly #auth = this.app.get(AuthProvider)

  constructor(app: App) {
    super(app)
    this.saving = new Action(app)
    makeState(this, { saving: false })
  }

  edit() {
    this.firstName = this.#auth.user?.firstName ?? ''
    this.lastName = this.#auth.user?.lastName ?? ''
    this.typedAddress = this.address
    this.saving.error = ''
    this.isEditing = true
  }

  cancel() {
    this.isEditing = false
  }

  type(part: Partial<Pick<this, 'firstName' | 'lastName' | 'typedAddress'>>) {
    Object.assign(this, part)
  }

  /** true once the server has said yes. */
  async save(): Promise<true | undefined> {
    const isSaved = await this.saving.run(async () => {
      if (!this.firstName.trim()) return new Refusal(NO_NAME)
      const answer = await profileCalls.save(this.app, this.change)
      const { success, data } = answer
      // Whoever has signed in meanwhile keeps his own name.
      const user = this.saving.isCurrent ? this.#auth.user : undefined
      if (!success || !data || !user) return new Refusal(failureText(this.app.get(Bhasha), answer, NOT_SAVED))
      const { firstName, lastName } = data.user
      runInAction(() => {
        this.#auth.user = { ...user, firstName, lastName }
        this.address = data.address ?? ''
        this.isEditing = false
      })
      await this.app.session.changeUser({ userName: userDisplayName(this.#auth.user!) })
      return true
    })
    return isSaved || undefined
  }

  /**
   * What he hasn't touched stays out. The phone knows no address until he types one, and may have put a name of three
   * words together otherwise than the server.
   */
  private get change(): ProfileChange {
    const { user } = this.#auth
    const [first_name, last_name, address] = [this.firstName, this.lastName, this.typedAddress].map((text) =>
      text.trim(),
    )
    const isRenamed = first_name !== user?.firstName || last_name !== user?.lastName
    const isMoved = address !== this.address
    return { ...((isRenamed || !isMoved) && { first_name, last_name }), ...(isMoved && { address }) }
  }
}
