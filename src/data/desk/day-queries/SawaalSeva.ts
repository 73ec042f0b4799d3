import type { SawaalDin } from './SawaalDin.ts'
import type { SawaalDinPoora } from './SawaalDinPoora.ts'

/** The server took it. */
export interface SawaalHua {
  readonly day: SawaalDinPoora
}

/** It refused, or nobody knows: then the code is "". */
export interface SawaalGalti {
  readonly code: string
}

export type SawaalNatija = SawaalHua | SawaalGalti

export const isHua = (result: SawaalNatija): result is SawaalHua => 'day' in result

/** What can be asked and done about the desk's questions. A read that fails gives nothing. */
export interface SawaalSeva {
  dinSuchi(): Promise<readonly SawaalDin[] | undefined>
  dinLao(shopId: string, date: string): Promise<SawaalDinPoora | undefined>
  /** `choice` counts the options as the server sent them; -1 with a typed `value`. */
  jawabDo(shopId: string, date: string, key: string, choice: number, value: string): Promise<SawaalNatija>
  /** The reason is "" unless questions are open. */
  bandKaro(shopId: string, date: string, reason: string): Promise<SawaalNatija>
  phirKholo(shopId: string, date: string, reason: string): Promise<SawaalNatija>
}
