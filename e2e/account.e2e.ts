/*
 * Drives one phone through two accounts to show that deleting the second leaves the first one's
 * unsent text alone. The salesman's draft is written first and read again last; in between, the
 * other account calls its deletion off, fails at it offline and then goes through with it. The
 * server's world must then hold exactly one deleted person.
 */
import { expect, road } from './road.ts'

const SALESMAN = '9000000006'
const LONG = { timeout: 240_000 }

road(
  'an account is deleted from its profile, and a colleague’s half message stays',
  LONG,
  async ({ phone, standIn }) => {
    await phone.signIn(SALESMAN)
    await phone.openSales()
    await phone.get('v2-likhiye').fill('half')
    // Going back and signing out follow at once, so the draft has to be in IndexedDB before them.
    await phone.remembers('half')
    await phone.page.goBack()
    await expect(phone.get('v2-likhiye')).toHaveCount(0)
    await phone.signOut()
    await expect(phone.get('v2-login-aage')).toBeVisible()
    await phone.signIn('9000000007')
    await phone.get('v2-setting-kholo').tap()
    await phone.get('v2-setting-profile').tap()
    await phone.get('v2-profile-khata-mitao').tap()
    await phone.get('khata-mitao').tap()
    await phone.get('khata-mitao-nahi').tap()
    await expect(phone.get('khata-mitao-nahi')).toHaveCount(0)
    await phone.offline()
    await phone.get('khata-mitao').tap()
    await phone.get('khata-mitao-haan').tap()
    await expect(phone.get('khata-mitao-galti')).toBeVisible()
    await expect(phone.get('khata-mitao-haan')).toHaveCount(0)
    await phone.offline(false)
    // The failed attempt closed the question, so it is opened anew here.
    await phone.get('khata-mitao').tap()
    await phone.get('khata-mitao-haan').tap()
    await expect(phone.get('khata-mit-gaya')).toBeVisible()
    await expect(phone.get('v2-login-aage')).toBeVisible()
    const { people } = await standIn.call('GET /standin/world')
    expect((people as { isDeleted: boolean }[]).filter(({ isDeleted }) => isDeleted)).toHaveLength(1)
    await phone.signIn(SALESMAN)
    await phone.openSales()
    await expect(phone.get('v2-likhiye')).toHaveValue('half')
  },
)
