/*
 * Sends two codes for a sheet, remembers them with the person they went to, and later checks what
 * he types. `send` must come before `accepts`, which uses the pair up when both codes match.
 */
import { PhoneCodes } from '../auth/PhoneCodes.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'

/**
 * Ten minutes.
 */
const LIFE_MS = 600_000

interface RevertCode {
  readonly saleId: string
  readonly userId: string
  readonly email: string
  readonly phone: string
  readonly expiresAt: Date
}

/** The codes that prove who takes an approved sheet back: one by mail, one by SMS. */
export class RevertCodes {
  /** The newest for each sheet. */
  readonly all = new Map<string, RevertCode>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    world.shows('revert_codes', () => [...this.all.values()])
  }

  send(saleId: string, { id: userId, email, phone }: Person): RevertCode {
    const codes = this.world.get(PhoneCodes)
    // Read back right after sending, so that what is kept is the code that just went out to this
    // address or number.
    const code = (to: string) => {
      codes.send(to)
      return codes.last(to)!
    }
    const expiresAt = new Date(this.world.clock.now().getTime() + LIFE_MS)
    const sent = { saleId, userId, email: code(email), phone: code(phone), expiresAt }
    // Replaces an earlier pair for the sheet, even one sent to somebody else.
    this.all.set(saleId, sent)
    return sent
  }

  /** Once. */
  accepts(saleId: string, userId: string, typed: Readonly<Pick<RevertCode, 'email' | 'phone'>>): boolean {
    const sent = this.all.get(saleId)
    // At the very moment of expiry the codes no longer count.
    if (!sent || sent.userId !== userId || sent.expiresAt <= this.world.clock.now()) return false
    // The deletion comes last, so it happens only when both codes match; a mistyped one leaves the
    // pair in place until it expires.
    return sent.email === typed.email && sent.phone === typed.phone && this.all.delete(saleId)
  }
}
