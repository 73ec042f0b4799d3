import { textOnly } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'

export type ManaKism =
  | 'roleForbidden'
  | 'tokenExpired'
  | 'serverUnavailable'
  /** No network, and nothing on the phone either. */
  | 'netNahiBinaNakal'
  | 'netNahiPuraniNakal'

interface Facts {
  readonly kind: ManaKism
  /** 0 when there was no answer. */
  readonly status: number
  readonly userRole?: string | undefined
  readonly messageHi?: string | undefined
  readonly trace?: string | undefined
  /** When the old copy was true. */
  readonly copiedAt?: Date | undefined
}

/** Why a node has no figures of now. It says so in Hindi, whatever the app's language. */
export class SDUIMana {
  readonly #facts: Facts

  constructor(facts: Facts) {
    this.#facts = facts
  }

  /** undefined: it went well, or has failed in a way that has no words of its own. */
  static fromResponse(answer: ApiResponse): SDUIMana | undefined {
    const kind = kindOf(answer)
    if (answer.success || !kind) return undefined
    const said = (key: string) => places(answer).flatMap((place) => textOnly(place[key]) || [])[0]
    return new SDUIMana({
      kind,
      status: answer.statusCode ?? 0,
      userRole: said('user_role'),
      messageHi: said('message_hi'),
      trace: said('trace'),
    })
  }

  get kind(): ManaKism {
    return this.#facts.kind
  }

  /** The same, but something older is shown. */
  withCopy(copiedAt: Date | undefined): SDUIMana {
    return new SDUIMana({ kind: 'netNahiPuraniNakal', status: this.#facts.status, copiedAt })
  }

  /** "" when there is nothing to say. */
  message(fallbackRole: string, now: Date): string {
    const { kind, userRole, messageHi, trace, copiedAt } = this.#facts
    if (messageHi) return messageHi
    const suffix = trace ? ` (trace ${trace})` : ''
    switch (kind) {
      case 'roleForbidden':
        return `यह काम आपके role में नहीं है (${userRole || fallbackRole})। manager या मालिक कर सकते हैं।${suffix}`
      case 'tokenExpired':
        return `आपका login पुराना हो गया। दोबारा login करें — जो भेजा था वह सुरक्षित है।${suffix}`
      case 'serverUnavailable':
        return `सर्वर जवाब नहीं दे रहा। आपका कुछ खोया नहीं — 1 मिनट में फिर कोशिश होगी।${suffix}`
      case 'netNahiBinaNakal':
        return 'net नहीं है। यह सूची अभी नहीं आई — फ़ोन में कुछ बदला नहीं। net आते ही ऊपर खींचकर दोबारा देखें।'
      case 'netNahiPuraniNakal':
        if (!copiedAt) return ''
        return `net नहीं है। यह सूची ${dayAndTime(copiedAt, now)} की पुरानी है — नया कुछ नहीं जुड़ा। net आते ही ऊपर खींचकर ताज़ा करें।`
    }
  }
}

function kindOf({ statusCode, errors }: ApiResponse): ManaKism | undefined {
  if (statusCode === 403) return 'roleForbidden'
  if (statusCode === 401) return 'tokenExpired'
  if (statusCode !== undefined) return statusCode >= 500 ? 'serverUnavailable' : undefined
  const transport = String(errors?.dio_type)
  if (['connectionTimeout', 'sendTimeout', 'receiveTimeout'].includes(transport)) return 'serverUnavailable'
  return transport === 'connectionError' ? 'netNahiBinaNakal' : undefined
}

/** Where a refusal may say more, by its status. */
const places = ({ errors, body }: ApiResponse): readonly JsonObject[] =>
  [errors, errors?.server_body, body].filter(isJsonObject)

function dayAndTime(moment: Date, now: Date): string {
  const [day, today] = [phoneToday(moment), phoneToday(now)]
  const time = formatDate(moment, 'HH:mm')
  if (day === today) return `आज ${time}`
  return day === addDays(today, -1) ? `कल ${time}` : `${formatDate(moment, 'd-MMM')} ${time}`
}
