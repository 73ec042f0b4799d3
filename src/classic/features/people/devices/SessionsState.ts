import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { DeviceSession, DeviceSessionsResponse } from '#data/people/account/authRecords.ts'
import { DeviceSessionService } from '#data/people/devices/DeviceSessionService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { peopleTexts } from '../texts/index.ts'

/** Where one is signed in, and the end of it elsewhere. */
export class SessionsState extends InApp {
  readonly list: Load<DeviceSessionsResponse>
  readonly ending: Action
  readonly #devices = this.app.get(DeviceSessionService)

  constructor(app: App) {
    super(app)
    this.list = new Load(app, () => this.#devices.sessions())
    this.ending = new Action(app)
    makeState(this, { list: false, ending: false })
  }

  /** By the id that this phone got when it signed in; the server's own mark counts only where that is in no session. */
  get current(): DeviceSession | undefined {
    const sessions = this.list.value?.sessions ?? []
    const id = this.app.session.getSessionId()
    return sessions.find((one) => one.id === id) ?? sessions.find(({ isCurrent }) => isCurrent)
  }

  get others(): readonly DeviceSession[] {
    return this.list.value?.sessions.filter((one) => one !== this.current) ?? []
  }

  /** true once it is signed out; `ending.error` tells why not. */
  end = ({ id }: DeviceSession) =>
    this.#end(
      () => this.#devices.logoutSession(id),
      ({ sessions }) => sessions.every((one) => one.id !== id),
      'deviceNotLoggedOut',
    )

  /** This phone stays signed in. */
  endOthers = () =>
    this.#end(
      () => this.#devices.logoutOtherDevices(),
      () => this.others.length === 0,
      'devicesNotLoggedOut',
    )

  async #end(
    call: () => Promise<ApiResponse>,
    isDone: (now: DeviceSessionsResponse) => boolean,
    failed: 'deviceNotLoggedOut' | 'devicesNotLoggedOut',
  ): Promise<true | undefined> {
    const bhasha = this.app.get(Bhasha)
    const isEnded = await this.ending.run(async () => {
      const answer = await call()
      await this.list.load()
      // A lost answer may have been a yes, and another phone may have been quicker.
      const { fresh } = this.list
      return (
        answer.success ||
        (fresh !== undefined && isDone(fresh)) ||
        new Refusal(failureText(bhasha, answer, bhasha.of(peopleTexts)[failed]))
      )
    })
    return isEnded === true ? true : undefined
  }
}
