/*
 * Holds the list of linked computers and runs the two flows that change it. A scan gets a text
 * from the camera screen, checks its form, fetches a preview, asks the user, and only then
 * approves with that same text. An approval that was answered and a confirmed removal both end
 * with a snack and a fresh list. Between the waits the flows look at #isShown, so start must have
 * run before them, and once its returned function is called they go no further.
 */
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { isDesktopQr, type LinkedDesktop, linkErrorCode } from '#data/people/devices/DesktopLink.ts'
import { DeviceSessionService } from '#data/people/devices/DeviceSessionService.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import { type SnackOptions, snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import styles from './linkedDesktops.module.css'
import { qrScanScreen } from './screens.ts'
import { linkTexts } from './texts/index.ts'

type Refusal = 'expired' | 'used' | 'phone' | 'failed'

const REFUSALS: Readonly<Record<string, Refusal>> = {
  link_expired: 'expired',
  link_already_used: 'used',
  link_needs_phone: 'phone',
}

/** Which text says why a computer wasn't let in. */
function whyNot(answer: ApiResponse): Refusal {
  const code = linkErrorCode(answer)
  // Only own keys count: a code such as "toString" would otherwise find an inherited member.
  // "link_expired" gives 'expired', an unknown code 'failed'.
  return Object.hasOwn(REFUSALS, code) ? REFUSALS[code]! : 'failed'
}

/** Lets computers in, and throws them out. */
export class LinkDesktopState extends InApp {
  readonly devices: Load<readonly LinkedDesktop[]>
  /** The server is asked about a QR code. */
  readonly asking: Action
  #isShown = false
  /**
   * Field initialisers run right after super(app), so both services are there before the
   * constructor builds the Load that uses one.
   */
  readonly #service = this.app.get(DeviceSessionService)
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App) {
    super(app)
    this.devices = new Load(app, () => this.#service.linkedDesktops())
    this.asking = new Action(app)
    makeState(this, { devices: false, asking: false })
  }

  get t() {
    return this.#bhasha.of(linkTexts)
  }

  /** While its screen stands; the answer ends it. */
  start(): () => void {
    // Set here and not once at the field, so that a start after a stop works again.
    this.#isShown = true
    void this.devices.load()
    return () => {
      this.#isShown = false
      this.devices.stop()
    }
  }

  async scan(): Promise<void> {
    const qr = await open(qrScanScreen)
    // The camera screen can close without a text, and this screen may have gone meanwhile.
    if (!qr || !this.#isShown) return
    if (!isDesktopQr(qr)) return this.say('notqr', 'error')
    const preview = await this.asking.run(() => this.#service.previewDesktopLink(qr))
    if (!preview || !this.#isShown) return
    if (!preview.success || !preview.data) return this.say(whyNot(preview), 'error')
    // Nothing is approved without a yes; the question may also outlast the screen, hence the
    // second look.
    if (!(await this.confirmDesktop(preview.data)) || !this.#isShown) return
    const approval = await this.asking.run(() => this.#service.approveDesktopLink(qr))
    if (!approval || !this.#isShown) return
    if (approval.success) this.say('done', 'success')
    else this.say(whyNot(approval), 'error')
    // Also after a failure: the computer may be in, and only the answer lost.
    await this.devices.load()
  }

  async removeDesktop({ id }: LinkedDesktop): Promise<void> {
    const { removeAsk, remove, no } = this.t
    const isSure = await confirm({ title: removeAsk, yes: remove, no, danger: true, yesTestId: 'v2-link-hatao-haan' })
    if (!isSure || !this.#isShown) return
    const { success } = await this.#service.unlinkDesktop(id)
    if (!this.#isShown) return
    this.say(success ? 'removed' : 'failed', success ? 'success' : 'error')
    await this.devices.load()
  }

  /**
   * Shows browser, system and address, so that the user can recognise the computer before he lets
   * it in.
   */
  private confirmDesktop({ browser, os, ip }: LinkedDesktop) {
    const { ask, yes, no } = this.t
    const text = (
      <>
        <b className={styles.browser}>{`${browser} · ${os}`}</b>
        {ip}
      </>
    )
    return confirm({ as: 'sheet', title: ask, text, yes, no, yesTestId: 'v2-link-haan', noTestId: 'v2-link-nahi' })
  }

  /**
   * The type admits only keys that tell an outcome, so a heading or a button's label can't be
   * passed by mistake.
   */
  private say(text: 'notqr' | 'done' | 'removed' | Refusal, tone: SnackOptions['tone'] = 'plain') {
    snack(this.t[text], { tone })
  }
}
