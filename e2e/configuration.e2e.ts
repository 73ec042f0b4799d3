import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const OWNER = '9000000001'

/** The server's document changes, and the app is opened again. */
async function tune(standIn: StandIn, phone: Phone, document: object) {
  await standIn.call('POST /standin/config', document)
  await phone.open('/home')
}

road(
  'a newer version is recommended until the user closes it, and a still newer one again',
  async ({ phone, standIn }) => {
    const banner = phone.get('appcfg-update-banner')
    const update = phone.get('appcfg-update-banner-update')
    await phone.signIn(OWNER)
    const app = { recommended_version: '9.0.0', notes: { en: 'Faster', hi: 'तेज़' } }
    await tune(standIn, phone, { app: { ...app, update_url: 'https://elsewhere.example/app/downloads/brevanto.apk' } })
    await expect(banner).toContainText('तेज़')
    await expect(update).toBeHidden()
    await phone.get('appcfg-update-banner-close').tap()
    await expect(banner).toBeHidden()

    const link = 'https://download.brevanto.example/app/downloads/brevanto.apk'
    await tune(standIn, phone, { app: { update_url: link }, strings: { 'sdui.update.btn': { en: 'Get', hi: 'लाओ' } } })
    await expect(phone.page.getByText('Balaji Wines Main Road')).toBeVisible()
    await expect(banner).toBeHidden()
    await tune(standIn, phone, { app: { recommended_version: '9.1.0' } })
    await expect(update).toHaveText('लाओ')
    const opened = phone.page.context().waitForEvent('page')
    await update.tap()
    expect((await opened).url()).toBe(link)
  },
)
