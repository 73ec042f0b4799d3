import type { App } from '#core/App.ts'

const MARK = 'onboarding_guide_pehla_bill'
const markOf = (shopId: string) => (shopId ? `${MARK}_${shopId}` : MARK)

/** A new shop has no stock yet: its group shall ask for the photo of its first bill. */
export const askForPehlaBill = ({ platform }: App, shopId = '') =>
  platform.preferences.setString(markOf(shopId), 'pending')

/** Whether the group of the shop still asks. What holds for no shop holds for each that has no mark of its own. */
export function isPehlaBillPending({ platform }: App, shopId = ''): boolean {
  const mark = platform.preferences.getString(markOf(shopId)) ?? platform.preferences.getString(MARK)
  return mark === 'pending'
}

export const endPehlaBillGuide = ({ platform }: App, shopId = '') =>
  platform.preferences.setString(markOf(shopId), 'done')
