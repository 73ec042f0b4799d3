import { refuse } from '../answers.ts'
import { digitsOf } from '../people/People.ts'
import { secret } from '../people/Sessions.ts'
import type { World } from '../World.ts'

const MINUTE = 60_000
const CODE_LIVES = 10 * MINUTE
const ID_TOKEN_LIVES = 60 * MINUTE
const WRONG_TRIES = 5
const CODES_IN_TEN_MINUTES = 20

interface SentCode {
  readonly id: string
  readonly phone: string
  readonly code: string
  readonly sentAt: number
  wrongTries: number
  isUsed: boolean
  isUsedAgain: boolean
}

/** Plays the phone service: sends codes, and gives a proof of the number for a right one. */
export class PhoneCodes {
  private readonly sent: SentCode[] = []
  private readonly proofs = new Map<string, { phone: string; until: number }>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
  }

  private now = () => this.world.clock.now().getTime()

  /** Answers the id under which the code is checked. */
  send(phone: string): string {
    const recent = this.sent.filter((one) => one.phone === phone && one.sentAt > this.now() - CODE_LIVES)
    if (recent.length >= CODES_IN_TEN_MINUTES) refuse(429, { code: 'too-many-requests' })
    const code = String(crypto.getRandomValues(new Uint32Array(1))[0]! % 1_000_000).padStart(6, '0')
    this.world.print(`Code for ${phone}: ${code}`)
    const id = secret()
    this.sent.push({ id, phone, code, sentAt: this.now(), wrongTries: 0, isUsed: false, isUsedAgain: false })
    return id
  }

  last = (phone: string): string | undefined => this.sent.findLast((one) => one.phone === phone)?.code

  /** Answers the number for which the code was sent. */
  check(id: unknown, code: unknown): string {
    const sent = this.sent.find((one) => one.id === id) ?? refuse(400, { code: 'invalid-verification-id' })
    if (sent.isUsed || sent.sentAt + CODE_LIVES <= this.now()) refuse(400, { code: 'code-expired' })
    if (sent.wrongTries >= WRONG_TRIES) refuse(400, { code: 'too-many-requests' })
    if (sent.code !== code) {
      sent.wrongTries++
      refuse(400, { code: 'invalid-verification-code' })
    }
    sent.isUsed = true
    return sent.phone
  }

  /** The same for who knows only number and code. */
  checkLast = (mobile: unknown, code: unknown): string =>
    this.check(this.sent.findLast((one) => one.phone === digitsOf(mobile))?.id, code)

  /** For who signs in in place of another phone: the code that has led him there serves once more. */
  checkAgain(mobile: unknown, code: unknown): string {
    const sent = this.sent.findLast((one) => one.phone === digitsOf(mobile))
    const wasAccepted = sent?.isUsed && sent.code === code && sent.sentAt + CODE_LIVES > this.now()
    if (!wasAccepted || sent.isUsedAgain) return this.checkLast(mobile, code)
    sent.isUsedAgain = true
    return sent.phone
  }

  prove(phone: string): string {
    const idToken = secret()
    this.proofs.set(idToken, { phone, until: this.now() + ID_TOKEN_LIVES })
    return idToken
  }

  phoneOf(idToken: unknown): string {
    const proof = this.proofs.get(idToken as string)
    if (!proof || proof.until <= this.now()) refuse(401, 'The phone number is not proved')
    return proof.phone
  }

  /** After a sign-in its proof is worth nothing. */
  spend = (idToken: unknown): void => void this.proofs.delete(idToken as string)
}
