import type { SawaalAsliSeva } from './SawaalAsliSeva.ts'
import type { SawaalDin } from './SawaalDin.ts'
import type { SawaalSeva } from './SawaalSeva.ts'

interface Scope {
  readonly shopIds: ReadonlySet<string>
  /** The first and the last day, as 2024-05-01. */
  readonly se?: string | undefined
  readonly tak?: string | undefined
}

/** Lists only the days of some shops and of some time; all else goes on to another `SawaalSeva`. */
export class SawaalChhanniSeva implements SawaalSeva {
  readonly dinLao: SawaalSeva['dinLao']
  readonly jawabDo: SawaalSeva['jawabDo']
  readonly bandKaro: SawaalSeva['bandKaro']
  readonly phirKholo: SawaalSeva['phirKholo']
  private readonly inner: SawaalAsliSeva
  private readonly scope: Scope

  constructor(inner: SawaalAsliSeva, scope: Scope) {
    this.inner = inner
    this.scope = scope
    this.dinLao = inner.dinLao.bind(inner)
    this.jawabDo = inner.jawabDo.bind(inner)
    this.bandKaro = inner.bandKaro.bind(inner)
    this.phirKholo = inner.phirKholo.bind(inner)
  }

  async dinSuchi(): Promise<readonly SawaalDin[] | undefined> {
    const { shopIds, se, tak } = this.scope
    const [shopId] = shopIds.size === 1 ? shopIds : []
    const days = await this.inner.dinSuchi({ shopId, se, tak })
    return days?.filter((day) => shopIds.has(day.shopId))
  }
}
