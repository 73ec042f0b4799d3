import { InApp } from '#core/InApp.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { asObject } from '#core/server/ApiResponse.ts'
import { errorOrMessage, refusalOf } from '#core/server/errorWords.ts'

/** How a request to delete one's own account has ended. */
export type KhataJawab =
  'mitGaya' | 'akelaMalik' | 'teamKhata' | 'serverGalti' | 'abhiNahi' | 'satraKhatam' | 'galatMaang' | 'netNahi'

export interface KhataMitaoNatija {
  readonly kind: KhataJawab
  /** The server's own words. */
  readonly message?: string | undefined
  /** No answer came, though the server may have done it. */
  readonly mayBeDone?: boolean
}

const BY_STATUS: Readonly<Record<number, KhataJawab>> = {
  400: 'galatMaang',
  401: 'satraKhatam',
  403: 'teamKhata',
  404: 'abhiNahi',
  409: 'akelaMalik',
}
const WITH_WORDS: readonly KhataJawab[] = ['akelaMalik', 'teamKhata', 'serverGalti']

/** Asks the server to delete the account of whoever is signed in. */
export class AccountDeletion extends InApp {
  private readonly client = this.app.get(ApiClient)

  /** Sent once for each "yes" of the user, whatever becomes of it. */
  async deleteAccount(): Promise<KhataMitaoNatija> {
    const answer = await this.client.post('/api/auth/account/delete', { body: { confirm: 'DELETE' }, once: true })
    const { statusCode, data, body = {}, mayHaveArrived: mayBeDone } = answer
    if (statusCode === undefined) return { kind: 'netNahi', mayBeDone }
    if (statusCode >= 200 && statusCode <= 299) {
      const said = asObject(data)
      return said?.deleted === true ? { kind: 'mitGaya', message: wordsIn(said.message) } : { kind: 'galatMaang' }
    }
    const kind = BY_STATUS[statusCode] ?? 'serverGalti'
    const { said } = refusalOf(statusCode, body, [errorOrMessage(body)])
    return { kind, message: WITH_WORDS.includes(kind) ? said : undefined }
  }
}

const wordsIn = (value: unknown): string | undefined => (typeof value === 'string' && value.trim() ? value : undefined)
