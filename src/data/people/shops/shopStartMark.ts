import type { App } from '#core/App.ts'

const MARK = 'dukaan_pehle_se_chal_rahi'
const markOf = (shopId: string) => (shopId ? `${MARK}_${shopId}` : MARK)

/** Notes whether a shop was running already before it joined the app. */
export function saveShopStartMark({ platform }: App, wasRunning: boolean, shopId = '') {
  platform.preferences.setString(markOf(shopId), String(wasRunning))
}

/** undefined: nobody was asked yet. */
export function readShopStartMark({ platform }: App, shopId = ''): boolean | undefined {
  const mark = platform.preferences.getString(markOf(shopId)) ?? platform.preferences.getString(MARK)
  return mark === undefined ? undefined : mark === 'true'
}
