// Takes the picture of the README: `npm run picture`.

import { addDays, businessToday } from '#core/time/businessDay.ts'
import { buildDemo } from '../tools/build.mjs'
import { needChromium } from '../tools/chromium.mjs'
import { APP_FOLDER, buildPutSession } from './builtApp.ts'
import { Phone } from './Phone.ts'
import { StandIn } from './StandIn.ts'

needChromium()
// Nothing below starts before both builds are through.
await Promise.all([buildDemo(APP_FOLDER), buildPutSession()])
const standIn = await StandIn.start()
const phone = await Phone.switchOn(standIn)
const shots: string[] = []
const shoot = async () => {
  // Pictures and letters come a moment after their place.
  await phone.page.waitForTimeout(3000)
  // Kept as text, because the frames below carry the pictures inside their own address and need no
  // files.
  shots.push((await phone.page.screenshot()).toString('base64'))
}
await phone.signIn('9000000003')
await shoot()
await phone.openSales()
await shoot()
await phone.signIn('9000000006')
await phone.get('v2-tab-3').tap()
await phone.get('v2-skhate-date-change').tap()
// Counted from the day of the run, so the chosen day is three days old whenever the picture is
// taken.
await phone.pickDay(addDays(businessToday(), -3))
await phone.get('v2-skhate-milan').waitFor()
await shoot()

const frames = shots.map(
  (shot) => `<img src="data:image/png;base64,${shot}" style="width: 190px; border-radius: 12px">`,
)
// Three pictures of 190 and four gaps of 10, two between them and two at the edges, make 610
// pixels.
await phone.page.setViewportSize({ width: 3 * 190 + 4 * 10, height: 431 })
// Leaves the app first, so the frames are written into an empty document.
await phone.page.goto('about:blank')
await phone.page.setContent(
  `<meta name="viewport" content="width=device-width"><body style="display: flex; gap: 10px; margin: 10px; background: #dfe6e4">${frames.join('')}`,
)
await phone.page.screenshot({ path: 'e2e/screens.jpg', type: 'jpeg', quality: 80 })
await phone.switchOff()
await standIn.end()
