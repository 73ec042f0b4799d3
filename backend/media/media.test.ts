/*
 * Checks who may fetch a picture, through a whole World, and where the cells of a register page
 * lie, on the drawing alone. Both read sizes from the header of the encoded bytes.
 */
import { expect, test } from 'vitest'
import { probePage } from '#core/photos/imageHeader.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'
import { drawRegisterPage } from './drawRegisterPage.ts'
import { pictureId } from './Pictures.ts'

const world = new World()

/**
 * Refusals go through the probe as well, so a test of those looks at the status.
 */
async function get(path: string, token?: string) {
  const headers = token ? { Authorization: `Bearer ${token}` } : undefined
  const answer = await world.fetch(new Request(`http://localhost${path}`, headers && { headers }))
  return { status: answer.status, info: probePage(new Uint8Array(await answer.arrayBuffer())) }
}

test('a picture is for people of its firm only, by every address', async () => {
  const [suresh, meena] = [testPhone(world), testPhone(world)]
  await suresh.signIn('9000000006')
  await meena.signIn('9000000010')
  const id = pictureId('person')
  for (const path of ['chat/media', 'sales/register-photos', 'inventory/register-photos', 'finance/receipts/media']) {
    const address = `/api/${path}/${id}`
    expect(await get(address, suresh.token)).toEqual({
      status: 200,
      info: { mime: 'image/jpeg', width: 600, height: 600 },
    })
    // Another firm's person learns no more than that it isn't there; without a token the call ends
    // earlier, with 401.
    expect([(await get(address, meena.token)).status, (await get(address)).status]).toEqual([404, 401])
  }
  // Ordered by one person for the other's phone: it belongs to the firm of that phone, not to the
  // caller's.
  const { url } = (await suresh.call('POST /standin/media', { scene: 'shop', phone: '9000000010' })).json
  expect([(await get(`${url}/thumb`, meena.token)).info?.width, (await get(url, suresh.token)).status]).toEqual([
    320, 404,
  ])
})

test('a page says where each cell lies, at every size and on its side', async () => {
  const small = drawRegisterPage('12', {
    rows: [['Rum', '4']],
    heads: ['Brand', 'Open'],
    longSide: 400,
    isSideways: true,
  })
  const large = drawRegisterPage('12', { rows: [['Rum', '4']], heads: ['Brand', 'Open'], longSide: 800 })
  // Upright it would be 300 by 400.
  expect(probePage(await small.bytes())).toEqual({ mime: 'image/jpeg', width: 400, height: 300, orientation: 6 })
  const [, cell] = large.cells()
  expect(cell).toMatchObject({ row: 0, column: 1, text: '4' })
  // The second column begins at 505.2 units, which is 202 pixels here and 101 on the small page.
  // Each is rounded by itself, hence the tolerance.
  expect(Math.abs(cell!.x - 2 * small.cells()[1]!.x)).toBeLessThanOrEqual(1)
  expect(cell!.x + cell!.width).toBeLessThan(large.width)
})
