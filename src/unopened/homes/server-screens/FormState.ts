import { observable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { asText } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { SDUIDataFetcher } from './SDUIDataFetcher.ts'

/** The form that was sent last, until its end is known. */
const MEMORY = 'sent_form'

export interface FormField {
  readonly name: string
  readonly label: string
  readonly type: string
  readonly isRequired: boolean
  readonly options: readonly { readonly value: unknown; readonly label: string }[]
}

export function readFormFields(json: unknown): readonly FormField[] {
  return (Array.isArray(json) ? json : []).filter(isJsonObject).map((field) => {
    const name = asText(field.name) ?? ''
    const options = Array.isArray(field.options) ? field.options : []
    return {
      name,
      label: asText(field.label) ?? name,
      type: asText(field.type) ?? 'text',
      isRequired: field.required === true,
      options: options.flatMap((option) => {
        if (typeof option === 'string') return { value: option, label: option }
        return isJsonObject(option) ? { value: option.value, label: asText(option.label) ?? String(option.value) } : []
      }),
    }
  })
}

/** What else stands among the errors of an answer. */
const NO_FIELDS = ['', 'dio_type', 'code', 'trace', 'shop_message', 'server_body']

/** What the server says of each field. */
export function fieldErrorsOf(errors: unknown): ReadonlyMap<string, string> {
  const found = Object.entries(isJsonObject(errors) ? errors : {}).map(([name, said]) => {
    const texts = [said].flat().map((one) => asText(one) ?? (one ? JSON.stringify(one) : ''))
    return [
      name,
      texts
        .filter((text) => text.trim())
        .join(', ')
        .trim(),
    ] as const
  })
  return new Map(found.filter(([name, text]) => text && !NO_FIELDS.includes(name)))
}

/** The server has the record, certainly hasn't, or nobody knows. */
type FormEnd = { readonly end: 'saved' | 'refused' | 'unsure'; readonly answer: ApiResponse }

/** What somebody types into a form that the server describes. */
export class FormState extends InApp {
  errors: ReadonlyMap<string, string> = new Map()
  /** What is missing is marked once he has tried to send. */
  isChecked = false
  /** Once there was no answer, a record may be there. No list tells: only the user can look. */
  mayBeSaved: boolean
  readonly sending: Action
  readonly #values = observable.map<string, unknown>(undefined, { deep: false })
  readonly #typed = new Set<string>()
  readonly #fetcher = this.app.get(SDUIDataFetcher)
  readonly #memory = this.app.get(OwnMemory)
  readonly #endpoint: string

  /** `endpoint`: where it is sent. What was on its way there when the app ended may have been saved. */
  constructor(app: App, endpoint = '') {
    super(app)
    this.sending = new Action(app)
    this.#endpoint = endpoint
    this.mayBeSaved = this.#memory.read(MEMORY) === endpoint
    makeState(this, { errors: observableRef, sending: false, valueOf: false, isMissing: false })
  }

  override valueOf = (name: string): unknown => this.#values.get(name)

  isMissing = ({ name, isRequired }: FormField): boolean => {
    const value = this.valueOf(name)
    return isRequired && (value === undefined || value === null || (typeof value === 'string' && !value.trim()))
  }

  change(name: string, value: unknown) {
    this.#typed.add(name)
    this.#values.set(name, value)
  }

  /** What he has typed already stays. */
  fill(fields: readonly FormField[], values: JsonObject) {
    for (const { name, type, options } of fields) {
      const value = values[name]
      if (value === undefined || value === null || this.#typed.has(name)) continue
      const known = options.find((option) => option.value === value || asText(option.value) === asText(value))
      // One that is no longer offered is still what the server has, and goes back with the others.
      const kept = known ? known.value : value
      this.#values.set(name, type === 'dropdown' ? kept : (asText(value) ?? JSON.stringify(value)))
    }
  }

  check(fields: readonly FormField[]): boolean {
    this.isChecked = true
    return !fields.some(this.isMissing)
  }

  send(fields: readonly FormField[]): Promise<FormEnd | undefined> {
    this.errors = new Map()
    const empty = (type: string) => (type === 'dropdown' ? null : '')
    const body = Object.fromEntries(fields.map(({ name, type }) => [name, this.valueOf(name) ?? empty(type)]))
    return this.sending.run(async () => {
      this.#memory.write(MEMORY, this.#endpoint)
      const answer = await this.#fetcher.post(this.#endpoint, body)
      return this.end(answer)
    })
  }

  /** Whoever leaves the form has read that he must look. */
  leave() {
    if (!this.sending.busy) this.#forget()
  }

  /** For the next record, where the form itself stays. */
  clear() {
    this.#values.clear()
    this.#typed.clear()
    this.errors = new Map()
    this.isChecked = false
    this.mayBeSaved = false
  }

  private end(answer: ApiResponse): FormEnd {
    if (answer.success) {
      this.#forget()
      return { end: 'saved', answer }
    }
    const isUnsure = answer.mayHaveArrived && !isRefusal(answer.statusCode)
    if (isUnsure) this.mayBeSaved = true
    else if (!this.mayBeSaved) this.#forget()
    this.errors = fieldErrorsOf(answer.body?.errors)
    return { end: isUnsure ? 'unsure' : 'refused', answer }
  }

  #forget = () => this.#memory.write(MEMORY, undefined)
}
