import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { type BrowserContext, chromium, type Locator, type Page, type Route } from 'playwright'
import { findChromium } from '../tools/chromium.mjs'
import { putSessionScript } from './builtApp.ts'
import { expect, patient } from './patience.ts'

/** Where the phone finds the app. */
interface Server {
  readonly url: string
}

export interface PhoneOptions {
  /** What the phone itself speaks: "en-IN", "hi-IN" … The app's own language is chosen in the app. */
  locale?: string
  /** Of its clock, such as "Asia/Dubai"; India's unless given. */
  zone?: string
  /** What lies before its camera: a film of JPEGs, named "….mjpeg". */
  sees?: string
  /** It installs the app once its home stands, some 500 files of it, and starts without a network from then on. */
  keepsApp?: boolean
}

/** As browsers do that keep no app. */
function refuseWorker(): void {
  if (navigator.serviceWorker) navigator.serviceWorker.register = () => Promise.reject(new Error('Not on this phone'))
}

interface Point {
  readonly x: number
  readonly y: number
}

/** Answers its middle once it stands still and nothing lies over it. What is out of view, a tap itself brings there. */
async function untilFree(element: Element, patience: number): Promise<Point> {
  const end = performance.now() + patience
  let before: Point | undefined
  for (;;) {
    const { left, top, width, height } = element.getBoundingClientRect()
    const [x, y] = [left + width / 2, top + height / 2]
    const isInView = x >= 0 && y >= 0 && x < innerWidth && y < innerHeight
    const hit = document.elementFromPoint(x, y)
    const isFree = !isInView || element.contains(hit) || hit?.contains(element)
    // For a moment after rows have moved they take no taps.
    const isStill = before?.x === x && before.y === y && !element.closest('[data-just-moved]')
    if ((isFree && isStill) || !element.isConnected || performance.now() > end) return { x, y }
    before = { x, y }
    await new Promise(requestAnimationFrame)
  }
}

/** Two taps so near each other, and so soon, are a double tap to the app, which may take only the first. */
const [NEAR_PX, SOON_MS] = [30, 750]

/** Playwright's own taps look only every half a second whether something still lies over the button. */
function tapAtOnce(any: Locator): void {
  const kind = Object.getPrototypeOf(any)
  if (kind.tapsAtOnce) return
  const { tap } = kind as Locator
  const lastTaps = new WeakMap<Page, Point & { readonly time: number }>()
  kind.tapsAtOnce = true
  kind.tap = async function (this: Locator, options?: Parameters<Locator['tap']>[0]) {
    const at = await this.evaluate(untilFree, patient(3000), options)
    const last = lastTaps.get(this.page())
    if (last && Math.hypot(at.x - last.x, at.y - last.y) < NEAR_PX)
      await wait(Math.max(0, last.time + patient(SOON_MS) - Date.now()))
    await tap.call(this, options)
    lastTaps.set(this.page(), { ...at, time: Date.now() })
  }
}

/** A phone of 390 × 844 with a browser of its own, whose storage outlives the browser. */
export class Phone {
  page!: Page
  /** Errors that no code of the page caught. They fail the road. */
  readonly uncaught: string[] = []
  private context!: BrowserContext
  private readonly folder: string
  private readonly standIn: Server
  private readonly options: PhoneOptions

  private constructor(folder: string, standIn: Server, options: PhoneOptions) {
    this.folder = folder
    this.standIn = standIn
    this.options = options
  }

  static async switchOn(standIn: Server, options: PhoneOptions = {}): Promise<Phone> {
    const phone = new Phone(await mkdtemp(join(tmpdir(), 'brevanto-phone-')), standIn, options)
    await phone.startBrowser()
    return phone
  }

  private async startBrowser(): Promise<void> {
    this.context = await chromium.launchPersistentContext(this.folder, {
      executablePath: findChromium(),
      headless: !process.env.HEADED,
      // Without a language the browser forgets the names of files that aren't English.
      env: { LANG: 'C.UTF-8', ...process.env },
      // A moving test picture in place of a lens. Without `allow('camera')` the page is refused, as by a user.
      args: [
        '--use-fake-device-for-media-stream',
        ...(this.options.sees ? [`--use-file-for-fake-video-capture=${this.options.sees}`] : []),
      ],
      baseURL: this.standIn.url,
      viewport: { width: 390, height: 844 },
      deviceScaleFactor: 2,
      hasTouch: true,
      isMobile: true,
      locale: this.options.locale ?? 'en-IN',
      timezoneId: this.options.zone ?? 'Asia/Kolkata',
    })
    this.getPatient()
    this.context.on('weberror', (error) => this.uncaught.push(String(error.error().stack || error.error())))
    this.context.on('console', (message) => {
      // That foreign pages aren't framed is wanted, and tried.
      if (/^(?!Framing).*Content Security Policy/.test(message.text())) this.uncaught.push(message.text())
    })
    if (this.options.keepsApp === false) await this.context.addInitScript(refuseWorker)
    this.page = this.context.pages()[0] ?? (await this.context.newPage())
    tapAtOnce(this.page.locator('html'))
  }

  /** As long as this moment asks for. */
  getPatient = (): void => this.context.setDefaultTimeout(patient(30_000))

  allow = (what: 'camera' | 'microphone' | 'notifications'): Promise<void> => this.context.grantPermissions([what])

  open = async (path = '/'): Promise<void> => {
    // The app may be leading elsewhere by itself in that very moment.
    const again = (error: Error) => {
      if (!error.message.includes('ERR_ABORTED')) throw error
      return this.page.goto(path)
    }
    await this.page.goto(path).catch(again)
  }

  /** Puts the session on the phone, and opens the app until its home stands. */
  async signIn(number: string): Promise<void> {
    // A page of the app's address on which the app itself doesn't run.
    await this.open('/webBridge.js')
    await this.page.evaluate(await putSessionScript())
    await this.page.evaluate((number) => globalThis.putSession(number), number)
    await this.open()
    await this.page.waitForURL('**/home')
    await this.get('v2-inbox-scroll').waitFor()
  }

  /** Through the login, as its user would, until the home stands. */
  async signInByHand(number: string): Promise<void> {
    await this.open()
    await this.passCodePause()
    await this.askForCode(number)
    await this.get('v2-otp-0').fill(await this.codeFor(number))
    await this.page.waitForURL('**/home')
    await this.get('v2-inbox-scroll').waitFor()
  }

  /** From the choice of a language to the code. */
  async askForCode(number: string): Promise<void> {
    await this.get('v2-login-aage').tap()
    await this.get('v2-login-phone').fill(number)
    await this.get('v2-login-aage').tap()
    await this.get('v2-otp-0').waitFor()
  }

  /** What the message says that was sent to this number last. */
  async codeFor(number: string): Promise<string> {
    const sent = await fetch(`${this.standIn.url}/standin/code?phone=${number}`)
    return ((await sent.json()) as { code: string }).code
  }

  /** After each code the phone waits for a minute. Roads have no time for it. */
  async passCodePause(): Promise<void> {
    const wasPaused = await this.page.evaluate(() => {
      const key = 'v2_otp_request_pause'
      const isThere = key in localStorage
      localStorage.removeItem(key)
      return isThere
    })
    if (wasPaused) await this.open()
  }

  async signOut(): Promise<void> {
    await this.get('v2-setting-kholo').tap()
    await this.get('v2-setting-bahar').tap()
    await this.get('v2-bahar-haan').tap()
    // A page that is loaded anew before that stays signed in.
    await this.get('v2-login-aage').waitFor()
  }

  /** In another window of the same browser, which it answers. */
  async signOutElsewhere(): Promise<Page> {
    const other = await this.newWindow()
    await other.goto('/home')
    for (const button of ['v2-setting-kholo', 'v2-setting-bahar', 'v2-bahar-haan'])
      await other.getByTestId(button).tap()
    return other
  }

  /** The element with this `testId`. A sheet that is just leaving doesn't count: the next one may hold the same. */
  get = (testId: string): Locator => this.page.getByTestId(testId).and(this.page.locator(':not(dialog:not([open]) *)'))

  /** In the calendar that is open. In the first days of a month, those before it stand a page back. */
  async pickDay(day: string): Promise<void> {
    // The page below may have buttons of the same names.
    const calendar = this.page.locator('dialog[open]').last()
    const button = calendar.locator(`[data-day="${day}"] button`)
    // The first and the last rows may hold days of other months.
    const shown = calendar.locator('[data-day]').nth(14)
    await shown.waitFor()
    if ((await button.count()) === 0) {
      const isBefore = day < (await shown.getAttribute('data-day'))!
      await calendar.getByRole('button', { name: isBefore ? 'Previous month' : 'Next month' }).tap()
    }
    await button.tap()
  }

  /** Taps a card above the chats. It stays behind them until nobody scrolls, and each try to tap scrolls. */
  async tapCard(testId: string): Promise<void> {
    const card = this.get(testId)
    const isFree = () =>
      card.evaluate((card) => {
        const { left, top, width, height } = card.getBoundingClientRect()
        return card.contains(document.elementFromPoint(left + width / 2, top + height / 2))
      })
    await expect.poll(isFree).toBe(true)
    await card.tap()
  }

  /** From the home, or before that as the one with this number, into the first shop's sales group. */
  async openSales(number?: string): Promise<void> {
    if (number) await this.signIn(number)
    await this.tapUntil(this.page.locator('[data-testid^="v2-hisaab-"]').first(), this.get('v2-chat-suchi'))
  }

  /** Scrolls the open group as with a finger, until it stands well in view. Below 0 `towards` looks further up for it. */
  scrollTo = (wanted: Locator, towards = 400): Promise<void> =>
    expect(async () => {
      const box = (await wanted.count()) ? await wanted.boundingBox() : null
      const isInView = box && box.y > 130 && box.y + box.height < 750
      const by = box ? box.y - 300 : towards
      if (!isInView) {
        await this.get('v2-chat-suchi').evaluate((list, by) => {
          list.dispatchEvent(new WheelEvent('wheel', { bubbles: true }))
          list.scrollTop += by
        }, by)
      }
      expect(isInView).toBe(true)
    }).toPass({ intervals: [150], timeout: patient(60_000) })

  /**
   * A tap may come to nothing: what has just appeared or moved takes none yet. One that has led there isn't repeated. What
   * was left open there may cover it at once.
   */
  tapUntil = (button: Locator, there: Locator): Promise<void> =>
    expect(async () => {
      if (!(await there.count())) await button.tap({ timeout: patient(1000) })
      await there.waitFor({ state: 'attached', timeout: patient(3000) })
    }).toPass()

  /**
   * Taps a photo or message that may lie out of view. To tap scrolls there by itself, and a chat that has just opened moves
   * on while rows above find their height.
   */
  async tapInChat(what: Locator): Promise<void> {
    await what.tap({ trial: true })
    await this.page.waitForTimeout(300)
    await what.tap()
  }

  /** Its second half meets what takes the place of this button, as soon as that stands there. */
  doubleTap = (testId: string, next = testId): Promise<void> =>
    this.page.evaluate(
      async ([testId, next]) => {
        const find = (id: string | undefined) => document.querySelector<HTMLElement>(`[data-testid="${id}"]`)
        const first = find(testId)!
        // The same button may take another name.
        const hasCome = () => find(next) && (next !== testId || find(next) !== first)
        first.click()
        while (!hasCome()) await new Promise(requestAnimationFrame)
        find(next)!.click()
      },
      [testId, next],
    )

  /** Keeps a finger on it until that is there. This browser, like some phones, reports no long press by itself. */
  async hold(what: Locator, until: Locator): Promise<void> {
    const browser = await this.context.newCDPSession(this.page)
    // Rows that are still finding their place move away under the finger, and then one presses again.
    await expect(async () => {
      await what.tap({ trial: true })
      // That may have scrolled to it. A press in the same moment would be none, and its end a tap on what lies there.
      await this.page.waitForTimeout(300)
      const { x, y, width, height } = (await what.boundingBox())!
      const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
      await browser.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
      try {
        await until.waitFor({ timeout: patient(3000) })
      } finally {
        await browser.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
      }
    }).toPass({ timeout: patient(30_000) })
  }

  /** Another window of the same browser. */
  newWindow = (): Promise<Page> => this.context.newPage()

  offline = (isOffline = true): Promise<void> => this.context.setOffline(isOffline)

  /**
   * The server does what is asked next under this address, and the phone never hears of it. When a line is `cut`, the
   * browser may ask again by itself.
   */
  loseAnswer = async (url: string): Promise<void> => {
    const lose = async (call: Route) => {
      await call.fetch()
      await call.abort()
    }
    await this.page.route(url, lose, { times: 1 })
  }

  /** Leaves the app no room to write anything more. */
  async fillUp(isFull = true): Promise<void> {
    const browser = await this.context.newCDPSession(this.page)
    const origin = new URL(this.standIn.url).origin
    await browser.send('Storage.overrideQuotaForOrigin', { origin, ...(isFull && { quotaSize: 1 }) })
  }

  /**
   * Waits until these words would outlive the browser, as nobody is killed within a hundredth of a second; or until
   * they are gone.
   */
  async remembers(words: string, isThere = true): Promise<void> {
    const isKept = () =>
      this.page.evaluate(async (words) => {
        const settled = <T>(asked: IDBRequest<T>) =>
          new Promise<T>((done) => {
            asked.onsuccess = () => done(asked.result)
          })
        const store = await settled(indexedDB.open('brevanto'))
        const values = await settled(store.transaction('boxes').objectStore('boxes').getAll())
        store.close()
        return values.some((value) => String(value).includes(words))
      }, words)
    await expect.poll(isKept).toBe(isThere)
  }

  /** As when Android needs the memory: nothing in the page hears of it. Afterwards open a page again. */
  async killBrowser(): Promise<void> {
    const closed = new Promise((done) => this.context.once('close', done))
    const browser = await this.context.newCDPSession(this.page)
    browser.send('Browser.crash').catch(() => {})
    await closed
    await this.startBrowser()
  }

  /** Makes the processor that many times slower for the page. Its workers keep their speed. */
  async slowDown(times: number): Promise<void> {
    const browser = await this.context.newCDPSession(this.page)
    await browser.send('Emulation.setCPUThrottlingRate', { rate: times })
  }

  /** Writes /tmp/NAME.png, to look at. */
  screenshot = (name: string): Promise<Buffer> => this.page.screenshot({ path: join(tmpdir(), `${name}.png`) })

  /** Makes it as new for the next road: to start another browser costs more than most of what a road does. */
  async wipe(): Promise<void> {
    const { context, page: last } = this
    // Whatever was said to the old pages about their line, processor or scripts ends with them.
    this.page = await context.newPage()
    await Promise.all([last, ...context.pages()].map((page) => page !== this.page && page.close()))
    await context.unrouteAll({ behavior: 'ignoreErrors' })
    await Promise.all([context.setOffline(false), context.clearPermissions(), context.clearCookies()])
    const browser = await context.newCDPSession(this.page)
    const { origin } = new URL(this.standIn.url)
    await browser.send('Storage.overrideQuotaForOrigin', { origin })
    await browser.send('Storage.clearDataForOrigin', { origin, storageTypes: 'all' })
    await browser.detach()
    this.uncaught.length = 0
  }

  async switchOff(): Promise<void> {
    await this.context.close()
    await rm(this.folder, { recursive: true, force: true })
  }
}
