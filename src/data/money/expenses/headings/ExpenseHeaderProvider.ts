import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { type JsonFields, listOf } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Preferences } from '#platform/preferences/Preferences.ts'
import { headingName } from './headingName.ts'
import { headingTexts } from './texts/index.ts'

/** What money is taken out of the till for. */
export interface ExpenseHeader {
  readonly id: string
  readonly name: string
  /** It can be switched off, but neither renamed nor removed. */
  readonly isDefault: boolean
  /** Offered where expenses are entered. */
  readonly isActive: boolean
}

/** For sale sheets alone. Expenses that stand by themselves have the heads of `expenseHeads.ts`. */
const BUILT_IN = {
  godam_charges: 'Godam Charges',
  transport: 'Transport',
  license_fee: 'License Fee',
  staff_salary: 'Staff Salary',
  shop_rent: 'Shop Rent',
  utilities: 'Utilities',
  breakage: 'Breakage/Leakage',
  cooler_rent: 'Cooler Rent',
  loading_unloading: 'Loading/Unloading',
  muneem: 'Muneem/Accountant',
  electricity: 'Electricity',
  cleaning: 'Cleaning/Safai',
  police_local: 'Local/Police',
  misc: 'Miscellaneous',
}

const CUSTOM = 'custom_expense_headers'
const BUILT_IN_STATE = 'default_expense_headers_state'

/** The firm's headings for expenses, on this phone. Another firm that signs in here has its own. */
export class ExpenseHeaderProvider {
  headers: readonly ExpenseHeader[] = []
  readonly #store: Preferences
  readonly #session: AuthService
  readonly #clock: Clock
  readonly #bhasha: Bhasha

  constructor(app: App) {
    const { platform, session } = app
    this.#bhasha = app.get(Bhasha)
    this.#store = platform.preferences
    this.#session = session
    this.#clock = platform.clock
    // A view may be the first to ask for it, and nothing observed may change while it is drawn.
    this.headers = this.read()
    makeState(this, { headers: observableRef })
    session.onChange(this.load)
  }

  get activeHeaders(): readonly ExpenseHeader[] {
    return this.headers.filter(({ isActive }) => isActive)
  }

  /** false when one has this name already. */
  addHeader(name: string): boolean {
    this.load()
    const wanted = name.trim()
    if (!wanted || this.hasName(wanted)) return false
    const id = `custom_${this.#clock.now().getTime()}`
    this.save([...this.headers, { id, name: wanted, isDefault: false, isActive: true }])
    return true
  }

  renameHeader(id: string, name: string): boolean {
    this.load()
    const wanted = name.trim()
    const isOwn = this.headers.some((header) => header.id === id && !header.isDefault)
    if (!wanted || !isOwn || this.hasName(wanted, id)) return false
    this.save(this.headers.map((header) => (header.id === id ? { ...header, name: wanted } : header)))
    return true
  }

  removeHeader(id: string): void {
    this.load()
    this.save(this.headers.filter((header) => header.id !== id || header.isDefault))
  }

  setActive(id: string, isActive: boolean): void {
    this.load()
    this.save(this.headers.map((header) => (header.id === id ? { ...header, isActive } : header)))
  }

  private hasName(name: string, exceptId?: string): boolean {
    const t = this.#bhasha.of(headingTexts)
    const wanted = name.toLowerCase()
    // Whoever reads "ढुलाई" doesn't know that it is kept as "Transport", and would get both by one tap.
    const isIt = (header: ExpenseHeader) =>
      [header.name, headingName(t, header)].some((one) => one.toLowerCase() === wanted)
    return this.headers.some((header) => header.id !== exceptId && isIt(header))
  }

  /** Another window may have changed them. */
  load(): void {
    this.headers = this.read()
  }

  private read(): readonly ExpenseHeader[] {
    const state = this.stored(BUILT_IN_STATE, (json) => json as Readonly<Record<string, unknown>>) ?? {}
    const builtIn = Object.entries(BUILT_IN).map(([id, name]) => {
      return { id, name, isDefault: true, isActive: state[id] !== false }
    })
    return [...builtIn, ...(this.stored(CUSTOM, listOf(readHeader)) ?? [])]
  }

  private save(headers: readonly ExpenseHeader[]): void {
    this.headers = headers
    const custom = headers.filter(({ isDefault }) => !isDefault)
    const state = headers.filter(({ isDefault }) => isDefault).map(({ id, isActive }) => [id, isActive])
    this.write(BUILT_IN_STATE, Object.fromEntries(state))
    this.write(
      CUSTOM,
      custom.map(({ id, name, isActive }) => ({ id, name, is_default: false, is_active: isActive })),
    )
  }

  private stored<T>(name: string, read: (json: unknown) => T): T | undefined {
    const text = this.#store.getString(this.keyOf(name))
    if (!text) return undefined
    try {
      return read(JSON.parse(text))
    } catch (error) {
      AppLogger.error(`Error parsing ${name}`, error)
      return undefined
    }
  }

  private write(name: string, value: unknown): void {
    const isKept = this.#store.setString(this.keyOf(name), JSON.stringify(value))
    if (!isKept) AppLogger.error(`Failed to save ${name}`)
  }

  private keyOf(name: string): string {
    return `${name}/${this.#session.getTenantId() ?? ''}`
  }
}

const readHeader = (header: JsonFields): ExpenseHeader => ({
  id: header.required('text', 'id'),
  name: header.required('text', 'name'),
  isDefault: false,
  isActive: header.flag('is_active') ?? true,
})
