import type { Phone } from '../e2e/Phone.ts'
import type { Bench } from './Bench.ts'
import { finger, longestWhileTyping, usualFrame } from './longestFrame.ts'
import { typedDigits } from './typedDigits.ts'

const REST_MS = 1000

/** One field with its echo, and a tap that opens an empty page. */
const PAGE = `<!doctype html><meta name="viewport" content="width=device-width">
<input data-testid="field" oninput="document.querySelector('output').textContent = this.value">
<output data-testid="echo">0</output>
<button data-testid="open" onclick="document.querySelector('main').hidden = false">Open</button>
<main data-testid="page" hidden style="position: fixed; inset: 0; background: white">Empty</main>`

const measures = {
  typing: (phone: Phone) => longestWhileTyping(phone, phone.get('field'), 'Balaji Wines'),
  tap(phone: Phone) {
    let tapped: () => Promise<void>
    const start = async () => {
      await phone.open('about:blank')
      await phone.page.setContent(PAGE)
      tapped = await finger(phone, phone.get('open'))
    }
    return usualFrame(phone, start, async () => {
      await tapped()
      await phone.page.waitForTimeout(REST_MS)
    })
  },
  async digits(phone: Phone) {
    await phone.get('field').tap()
    return typedDigits(phone, 'echo')
  },
}

/** What a measurement finds where the app has no part in it: the browser's share, on this machine and this day. */
export async function onBarePage(bench: Bench, measure: keyof typeof measures, slowed: number): Promise<number> {
  const phone = await bench.newPhone({ slowed })
  await phone.page.setContent(PAGE)
  const value = await measures[measure](phone)
  await phone.page.close()
  return value
}
