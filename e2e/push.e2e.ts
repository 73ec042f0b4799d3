import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [MANAGER, SALESMAN, COLLEAGUE] = ['9000000003', '9000000006', '9000000007']

/** The words of the notifications that the phone shows. */
const shown = ({ page }: Phone) =>
  page.evaluate(async () => {
    const worker = await navigator.serviceWorker.ready
    return (await worker.getNotifications()).map(({ title, body }) => `${title}: ${body}`)
  })

const isRegistered = async (standIn: StandIn, phone: string) =>
  (await standIn.call('GET /standin/world')).push_devices.some((device: { phone: string }) => device.phone === phone)

road('x', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN!)
  await phone.get('v2-setting-kholo').tap()
  await phone.screenshot('push-0')
  await phone.page.getByText('Notifications').tap()
  await phone.screenshot('push-1')
  await expect(phone.get('push-enable')).toBeEnabled()
  await phone.screenshot('push-2')
  console.log(await phone.get('push-readiness-status').textContent())
  await phone.allow('notifications')
  await phone.get('push-enable').tap()
  await phone.page.waitForTimeout(3000)
  console.log(await phone.get('push-readiness-status').textContent())
  await phone.screenshot('push-3')
  console.log(await isRegistered(standIn, SALESMAN!))
  await standIn.call('POST /standin/push', { phone: SALESMAN, title: 'Cash', body: 'Vikram asks for 5,000', data: { type: 'cash_request' } })
  await phone.page.waitForTimeout(1000)
  console.log(await shown(phone))
  console.log(MANAGER, COLLEAGUE)
})
