import { plainText } from '../text/plainText.ts'
import { readDateTime } from '../time/readTime.ts'
import { asNumber, asText, asWhole } from './convert.ts'
import { isJsonObject, type JsonObject } from './JsonObject.ts'
import { WrongJson } from './WrongJson.ts'

export { isJsonObject, type JsonObject }
export type Read<T> = (fields: JsonFields) => T

/**
 * Reads one JSON object. With several keys, the first that is there and not null counts; without any, the value is
 * `undefined`. `text` to `dateTime` throw `WrongJson` at another kind; those that begin with "any" convert instead, and
 * give nothing for what they can't read. Every text is read as `plainText`.
 */
export class JsonFields {
  readonly json: JsonObject
  private readonly path: string

  constructor(json: unknown, path = '') {
    if (!isJsonObject(json)) throw new WrongJson(path || 'answer', 'an object', json)
    this.json = json
    this.path = path && `${path}.`
  }

  value(...keys: string[]): unknown {
    const key = this.present(keys)
    return key === undefined ? undefined : this.json[key]
  }

  text(...keys: string[]): string | undefined {
    return this.checked(keys, 'a text', (value) => (typeof value === 'string' ? plainText(value) : undefined))
  }
  number(...keys: string[]): number | undefined {
    return this.checked(keys, 'a number', (value) => (typeof value === 'number' ? value : undefined))
  }
  /** A number without a fraction. */
  integer(...keys: string[]): number | undefined {
    return this.checked(keys, 'a whole number', (value) => (Number.isInteger(value) ? (value as number) : undefined))
  }
  /** Any number; a fraction is cut. */
  wholeNumber(...keys: string[]): number | undefined {
    const number = this.number(...keys)
    return number === undefined ? undefined : Math.trunc(number) + 0
  }
  flag(...keys: string[]): boolean | undefined {
    return this.checked(keys, 'true or false', (value) => (typeof value === 'boolean' ? value : undefined))
  }
  /** An empty text counts as missing. */
  dateTime(...keys: string[]): Date | undefined {
    if (this.text(...keys)?.trim() === '') return undefined
    return this.checked(keys, 'a date', (value) => readDateTime(value as string))
  }

  anyText(...keys: string[]): string | undefined {
    const key = this.present(keys)
    return key === undefined ? undefined : textOf(this.json[key])
  }
  anyNumber(...keys: string[]): number | undefined {
    return asNumber(this.value(...keys))
  }
  /** A fraction is cut; a text counts only when it is a whole number. */
  anyWhole(...keys: string[]): number | undefined {
    return asWhole(this.value(...keys))
  }
  anyDateTime(...keys: string[]): Date | undefined {
    return readDateTime(asText(this.value(...keys)) ?? '')
  }
  /** The first of the keys that holds more than blanks, trimmed. */
  nonEmptyText(...keys: string[]): string | undefined {
    for (const key of keys) {
      const text = textOf(this.json[key])?.trim()
      if (text) return text
    }
    return undefined
  }

  /** Only `true` itself counts. */
  isTrue(key: string): boolean {
    return this.json[key] === true
  }

  object<T>(key: string, read: Read<T>, others: 'fail' | 'skip' = 'fail'): T | undefined {
    const value = this.value(key)
    if (value === undefined || (others === 'skip' && !isJsonObject(value))) return undefined
    return read(new JsonFields(value, this.path + key))
  }

  /** A missing list is empty. Members that are no objects make it fail, or are left out. */
  list<T>(key: string, read: Read<T>, others: 'fail' | 'skip' = 'fail'): T[] {
    return membersOf(this.value(key) ?? [], this.path + key).flatMap((member, index) =>
      others === 'skip' && !isJsonObject(member) ? [] : [read(new JsonFields(member, `${this.path}${key}[${index}]`))],
    )
  }

  /** For lists whose oddities must not cost the record: whatever is no list is empty, and only objects are members. */
  anyList<T>(key: string, read: Read<T>): T[] {
    return Array.isArray(this.value(key)) ? this.list(key, read, 'skip') : []
  }
  /** A text alone is a list of one. */
  anyTexts(key: string): string[] {
    return [this.value(key)].flat().flatMap((member) => textOf(member) ?? [])
  }

  /** For what can't be without its list: an empty one would say that there is nothing. */
  requiredList<T>(read: Read<T>, ...keys: string[]): T[] {
    const key = this.present(keys)
    if (key === undefined) throw new WrongJson(this.path + keys.join(' or '), 'a list', undefined)
    return this.list(key, read)
  }

  /** Numbers among them become texts; a missing list is empty. */
  texts(key: string): string[] {
    return membersOf(this.value(key) ?? [], this.path + key).flatMap((member) => textOf(member) ?? [])
  }

  /** For what a record can't be without: `e.required('text', 'id')`. */
  required<K extends 'text' | 'number' | 'integer' | 'wholeNumber' | 'flag' | 'dateTime'>(
    kind: K,
    ...keys: string[]
  ): NonNullable<ReturnType<JsonFields[K]>> {
    const value = this[kind](...keys)
    if (value === undefined) throw new WrongJson(this.path + keys.join(' or '), 'a value', undefined)
    return value as NonNullable<ReturnType<JsonFields[K]>>
  }

  private present(keys: string[]): string | undefined {
    return keys.find((key) => this.json[key] !== undefined && this.json[key] !== null)
  }

  private checked<T>(keys: string[], wanted: string, read: (value: unknown) => T | undefined): T | undefined {
    const key = this.present(keys)
    if (key === undefined) return undefined
    const value = read(this.json[key])
    if (value === undefined) throw new WrongJson(this.path + key, wanted, this.json[key])
    return value
  }
}

function textOf(value: unknown): string | undefined {
  const text = asText(value)
  return text && plainText(text)
}

function membersOf(value: unknown, path: string): readonly unknown[] {
  if (!Array.isArray(value)) throw new WrongJson(path, 'a list', value)
  return value
}

/** Reads a whole answer that is one object. */
export const objectOf =
  <T>(read: Read<T>) =>
  (json: unknown): T =>
    read(new JsonFields(json))

/** Reads a whole answer that is a list of objects. */
export const listOf =
  <T>(read: Read<T>, others: 'fail' | 'skip' = 'fail') =>
  (json: unknown): T[] =>
    new JsonFields({ answer: json }).list('answer', read, others)
