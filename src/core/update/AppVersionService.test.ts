import { beforeEach, expect, test, vi } from 'vitest'
import { AppConfig } from '#core/config/AppConfig.ts'
import { testApp } from '#core/testApp.ts'
import { AppVersionService } from './AppVersionService.ts'
import { releaseNotesFor, updateHaalFor, versionConfigFromDocument } from './updatePolicy.ts'

const HOUR_MS = 3_600_000

let phone: ReturnType<typeof testApp>
let versions: AppVersionService
beforeEach(() => {
  phone = testApp()
  versions = phone.app.get(AppVersionService)
})

const config = () => phone.app.get(AppConfig)
const answers = (check: object, headers?: object) => phone.order('versions', { check, headers })

test.each([
  [{ maintenance_mode: true, force_update: true }, 'maintenance'],
  [{ min_required_version: '2.2.83+2561' }, 'none'],
  [{ min_required_version: ' 2.10 ' }, 'force'],
  [{ force_update: true }, 'force'],
  [{ force_update: 'yes', latest_version: '2.2.84' }, 'soft'],
  [{ recommended_version: '2.2.83', latest_version: '3.0.0' }, 'none'],
  [{ recommended_version: 3 }, 'none'],
  [[], 'none'],
])('the document says %j, so: %s', (app, haal) => {
  config().apply({ app })
  expect(updateHaalFor(config(), '2.2.83')).toBe(haal)
  expect(updateHaalFor(config(), '')).toBe(haal === 'maintenance' ? haal : 'none')
})

test('the words of the document come in the language of the user, and its banner can be switched off', () => {
  const words = { en: 'Faster', hi: 'तेज़' }
  const app = { recommended_version: '3.0.0', maintenance_message: words, notes: words, update_url: ' https://x ' }
  config().apply({ app, rules: { 'update.soft_banner': { show: false } } })
  expect(updateHaalFor(config(), '2.2.83')).toBe('none')
  expect(releaseNotesFor(config(), 'hi')).toBe('तेज़')
  expect(versionConfigFromDocument(config(), 'te')).toMatchObject({
    minVersion: '0.0.0',
    latestVersion: '3.0.0',
    updateAvailable: true,
    maintenanceMessage: 'Faster',
    storeUrl: 'https://x',
  })
  config().apply({ app: { notes: { en: '…', hi: '…' } } })
  expect(releaseNotesFor(config(), 'en')).toBeUndefined()
})

test.each([
  [{ maintenance_mode: true, force_update: true }, 'maintenanceMode'],
  [{ force_update: true }, 'forceUpdateRequired'],
  [{ min_version: '2.3' }, 'forceUpdateRequired'],
  [{ latest_version: '2.3.0' }, 'upToDate'],
  [{ latest_version: '2.3.0', update_available: true }, 'softUpdateAvailable'],
  [{ min_version: 3 }, 'checkFailed'],
])('without a document the server is asked: %j is %s', async (check, result) => {
  await answers(check)
  expect(await versions.check()).toBe(result)
  expect(versions.blocked?.isMaintenance).toBe(
    { maintenanceMode: true, forceUpdateRequired: false }[result as 'maintenanceMode'],
  )
})

test('the page that blocks goes with what brought it, but not when the server is silent', async () => {
  await answers({ maintenance_mode: true, maintenance_message: 'Till six' })
  await versions.check()
  await phone.order('fail', { path: '/api/app/version-check' })
  expect(await versions.check()).toBe('checkFailed')
  expect(versions.blocked).toMatchObject({ isMaintenance: true, config: { maintenanceMessage: 'Till six' } })
  config().apply({ app: {} })
  expect(versions.blocked).toBeUndefined()
  config().apply({ app: { force_update: true } })
  expect(versions.blocked).toMatchObject({ isMaintenance: false })
  phone.sent.length = 0
  expect(await versions.check()).toBe('forceUpdateRequired')
  expect(phone.sent).toEqual([])
  await answers({ maintenance_mode: false })
  config().clear()
  await vi.waitFor(() => expect(versions.blocked).toBeUndefined())
})

test('maintenance of yesterday’s document blocks nobody until the server has answered', () => {
  config().apply({ app: { maintenance_mode: true } })
  expect(versions.blocked).toBeUndefined()
  config().settle()
  expect(versions.blocked).toMatchObject({ isMaintenance: true })
})

test('an answer that refuses this version blocks it until the answers change', async () => {
  await answers({ store_url: 'market://x' }, { 'X-Min-App-Version': '2.4.0', 'X-Latest-App-Version': '2.5.0' })
  expect(await versions.check()).toBe('forceUpdateRequired')
  expect(versions.blocked?.config).toMatchObject({ minVersion: '2.4.0', latestVersion: '2.5.0' })
  await answers({}, { 'X-Min-App-Version': null })
  expect(await versions.check()).toBe('upToDate')
  expect(versions.blocked).toBeUndefined()
  config().apply({})
  versions.onVersionHeaders('9.0.0')
  expect(versions.blocked).toBeUndefined()
})

test('a skipped version is not offered again for a day, a newer one is, and the offer outlives a restart', async () => {
  const offer = vi.fn<AppVersionService['softUpdatePresenter']>()
  const offered = async (latest_version: string, service = versions) => {
    service.softUpdatePresenter = offer
    await answers({ latest_version, update_available: true })
    await service.check()
    offer.mockClear()
    service.showSoftUpdateIfNeeded()
    return offer.mock.calls.length > 0
  }
  expect(await offered('2.3.0')).toBe(true)
  offer.mock.calls[0]?.[1]()
  await phone.clock.move(23 * HOUR_MS)
  expect(await offered('2.3.0')).toBe(false)
  expect(await offered('2.4.0')).toBe(true)
  await phone.clock.move(2 * HOUR_MS)
  expect(await offered('2.3.0')).toBe(true)
  const again = phone.open().get(AppVersionService)
  again.softUpdatePresenter = offer
  again.showSoftUpdateIfNeeded()
  expect(offer).toHaveBeenLastCalledWith(expect.objectContaining({ latestVersion: '2.3.0' }), expect.anything())
  config().apply({})
  expect(await offered('2.5.0')).toBe(false)
})
