import { isRealUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import {
  type CashCountPurpose,
  type CountedNotes,
  isPurpose,
  piecesOf,
  readCountedNotes,
  rupeesOf,
} from './CountedNotes.ts'

interface Counted {
  readonly businessDate: IsoDay
  readonly purpose: CashCountPurpose
  /** Only the notes whose number the user has filled in. */
  readonly notes: CountedNotes
}

const LONGEST = 16_384
const MOST_RUPEES = 999_999_999

/** A count of notes that the server hasn't got yet. Never changed, only replaced. */
export class CashCountDraft implements Counted {
  /**
   * The server recognises the count by this id when it is sent again. Any change makes another count, with a new id.
   */
  readonly clientCountId: string
  readonly businessDate: IsoDay
  readonly purpose: CashCountPurpose
  readonly notes: CountedNotes

  private constructor(clientCountId: string, { businessDate, purpose, notes }: Counted) {
    this.clientCountId = clientCountId
    this.businessDate = businessDate
    this.purpose = purpose
    this.notes = notes
  }

  static new(businessDate: IsoDay): CashCountDraft {
    return new CashCountDraft(crypto.randomUUID(), { businessDate, purpose: 'day', notes: new Map() })
  }

  copyWith(changed: Partial<Counted>): CashCountDraft {
    return new CashCountDraft(crypto.randomUUID(), { ...this, ...changed })
  }

  get totalRupees(): number {
    return rupeesOf(this.notes)
  }

  get noteCount(): number {
    return piecesOf(this.notes)
  }

  /** Whether it may be sent. */
  get isValid(): boolean {
    return this.notes.size > 0 && this.totalRupees <= MOST_RUPEES && CashCountDraft.read(this.toJson()) !== undefined
  }

  toJson(): JsonObject {
    return {
      client_count_id: this.clientCountId,
      business_date: this.businessDate,
      purpose: this.purpose,
      denominations: Object.fromEntries(this.notes),
    }
  }

  /** Reads a count that the phone has kept; undefined when the text is none. */
  static fromJsonString(text: string): CashCountDraft | undefined {
    if (text.length > LONGEST) return undefined
    try {
      return CashCountDraft.read(JSON.parse(text))
    } catch {
      return undefined
    }
  }

  private static read(json: unknown): CashCountDraft | undefined {
    if (!isJsonObject(json)) return undefined
    const { client_count_id: id, business_date: date, purpose, denominations } = json
    const notes = readCountedNotes(denominations)
    const businessDate = readIsoDay(date)
    if (!businessDate || businessDate !== date || businessDate < '2020') return undefined
    if (!isRealUuid(id) || !isPurpose(purpose) || !notes) return undefined
    return new CashCountDraft(id, { businessDate, purpose, notes })
  }
}
