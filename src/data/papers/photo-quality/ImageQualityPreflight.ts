import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { ServerReply } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import {
  blurTierOf,
  clamp,
  type LightingQualityTier,
  type ScanQualityResult,
} from '#data/papers/photo-quality/ScanQualityResult.ts'

export interface PreflightResult {
  /** The user should hear of it. */
  readonly advisory: boolean
  /** The page can't be read: only a new photo helps. */
  readonly severe: boolean
  /** From 0 to 100. */
  readonly score: number
  /** Codes; see `qualityIssuesFromCodes`. */
  readonly issues: readonly string[]
  /** false: nobody has looked at the photo. */
  readonly isServiceAvailable: boolean
  readonly quality: ScanQualityResult
}

const PATH = '/api/sales/smart-sale/preflight/quality-check'

/** Asks the server whether a page can be read, before the user goes on. Whatever goes wrong, the photo is fine. */
export class ImageQualityPreflight extends InApp {
  protected readonly mostMs: number = 3000
  private readonly server = this.app.get(ServerTransport)
  private readonly clock = this.app.platform.clock

  async check(photo: Blob): Promise<PreflightResult> {
    const stop = new AbortController()
    // In all: the limits of a call begin anew with each part of a photo that has left the phone.
    let cancel = () => {}
    const late = new Promise<PreflightResult>((answer) => {
      cancel = this.clock.after(this.mostMs, () => {
        stop.abort()
        answer(notLookedAt)
      })
    })
    try {
      return await Promise.race([this.ask(photo, stop.signal), late])
    } catch (error) {
      AppLogger.error('A photo could not be checked', error)
      return notLookedAt
    } finally {
      cancel()
    }
  }

  protected async ask(photo: Blob, signal: AbortSignal): Promise<PreflightResult> {
    return verdictOf(await this.send(PATH, photo, signal))
  }

  protected send(path: string, photo: Blob, signal: AbortSignal): Promise<ServerReply> {
    const form = new FormData()
    form.append('file', new File([photo], 'preflight.jpg', { type: 'image/jpeg' }))
    return this.server.send({ method: 'POST', path, form, tenant: 'needed', signal, once: true })
  }
}

export const verdictOf = (reply: ServerReply): PreflightResult =>
  reply.answered && reply.status === 200 ? readPreflight(reply.json) : notLookedAt

/** Throws when a figure is none: such an answer says nothing about the photo. */
export function readPreflight(json: unknown): PreflightResult {
  const fields = new JsonFields(json)
  return {
    advisory: fields.isTrue('advisory'),
    severe: fields.isTrue('severe'),
    score: fields.number('score') ?? 100,
    issues: fields.texts('issues'),
    isServiceAvailable: fields.value('sidecar_available') !== false,
    quality: qualityOf(fields.number('blur') ?? 200, fields.number('brightness') ?? 128),
  }
}

function qualityOf(blur: number, brightness: number): ScanQualityResult {
  const blurScore = clamp(blur / 2, 0, 100)
  return {
    blurScore,
    blurTier: blurTierOf(blurScore),
    lightingScore: clamp((1 - Math.abs(brightness - 128) / 128) * 100, 0, 100),
    lightingTier: lightingTierOf(brightness),
    hasEdges: true,
    edgeCorners: 4,
    edgeConfidence: 1,
    thumbnail: undefined,
  }
}

function lightingTierOf(brightness: number): LightingQualityTier {
  if (brightness < 40) return 'tooDark'
  if (brightness > 215) return 'tooBright'
  return brightness < 70 || brightness > 200 ? 'acceptable' : 'good'
}

const notLookedAt: PreflightResult = { ...readPreflight({}), isServiceAvailable: false }
