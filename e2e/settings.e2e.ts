import { renderSVG } from 'uqr'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'

const [OWNER, MANAGER, SALESMAN, NEW_OWNER] = ['9000000001', '9000000003', '9000000006', '9000000010'] as const

const sheet = ({ page }: Phone) => page.getByRole('dialog')

road('a new owner is led through his first steps, and the line is done when he comes back', async ({ phone }) => {
  await phone.signIn(NEW_OWNER)
  await expect(phone.get('v2-shuruat-ginti')).toContainText('0/4')
  await phone.tapCard('v2-shuruat-team')
  await phone.get('v2-team-jodo').tap()
  await phone.get('v2-saathi-naam').fill('Ravi Kumar')
  await phone.get('v2-saathi-phone').fill('9000000032')
  await phone.get('v2-saathi-role-manager').check()
  await phone.get('v2-saathi-bhejo').tap()
  await expect(phone.page.getByText('Ravi Kumar', { exact: true })).toBeVisible()
  await phone.page.goBack()
  // The added person completes one step, so '0/4' has become '1/4' without a reload.
  await expect(phone.get('v2-shuruat-ginti')).toContainText('1/4')
  await phone.get('v2-shuruat-done').tap()
  await expect(phone.get('v2-shuruat-team-hua')).toBeVisible()
})

road(
  'a new shop is made once, also when the answer gets lost, and the home has it at once',
  async ({ phone, standIn }) => {
    const name = 'Balaji Wines Hill Top'
    await phone.signIn(OWNER)
    await phone.tapCard('v2-shuruat-expand')
    await expect(phone.get('v2-shuruat-stock')).toContainText('Balaji Wines Temple Street')
    await expect(phone.get('v2-shuruat-parkhi')).toBeVisible()

    await phone.get('v2-scope-button').tap()
    await phone.get('v2-dukan-jodo').tap()
    // Three blanks are no name. The error must also be in view, not merely somewhere on the page.
    await phone.get('v2-dukan-naam').fill('   ')
    await phone.get('v2-dukan-banao').tap()
    await expect(phone.get('v2-dukan-galti')).toBeInViewport()
    await phone.get('v2-dukan-naam').fill(name)
    await standIn.call('POST /standin/fail', { path: '/api/admin/shops', method: 'POST', cut: true })
    await phone.get('v2-dukan-banao').tap()
    // The new shop's id isn't known here, so its row is found by the start of the test id together
    // with the name.
    const row = phone.page.locator('[data-testid^="v2-hisaab-"]').filter({ hasText: name })
    // A browser may ask a second time by itself, and then one press is enough.
    const again = phone.page.getByText('Shop was not created')
    await expect(again.or(row)).toBeVisible()
    // isVisible answers at once and doesn't wait. That is enough only because the line before has
    // waited for one of the two outcomes.
    if (await again.isVisible()) await phone.get('v2-dukan-banao').tap()
    await expect(row).toBeEnabled()
    await expect(phone.page.getByText(`${name} added`)).toBeVisible()
    await phone.get('v2-tab-2').tap()
    await expect(phone.get('v2-scope-label')).toHaveText(name)
    await phone.open()
    // Read from a fresh start: a shop that was made twice would stand here as two rows.
    await expect(row).toHaveCount(1)
  },
)

road('each on a shared phone has his own language, and goes with all that he has seen', async ({ phone }) => {
  await phone.signIn(MANAGER)
  await phone.get('v2-setting-kholo').tap()
  await phone.get('v2-setting-bhasha').tap()
  await phone.get('v2-bhasha-te').tap()
  await expect(phone.get('v2-tab-0')).toHaveText('చాట్')
  await phone.open()
  // The same text after a new start shows that the language was kept, not just changed on the
  // screen.
  await expect(phone.get('v2-tab-0')).toHaveText('చాట్')

  await phone.get('v2-setting-kholo').tap()
  await phone.get('v2-setting-bahar').tap()
  // The first try is called off: the sheet closes and he stays signed in. The sign-out that counts
  // comes after it.
  await phone.get('v2-bahar-nahi').tap()
  await expect(sheet(phone)).toHaveCount(0)
  await phone.signOut()
  await expect(phone.get('v2-bhasha-en')).toBeVisible()
  await expect(phone.page.getByText('Balaji')).toHaveCount(0)
  await phone.get('v2-bhasha-en').tap()
  // Only the start is fixed, so a language with a region, such as en-GB, passes as well.
  await expect(phone.page.locator('html')).toHaveAttribute('lang', /^en/)
  await phone.signIn(SALESMAN)
  await expect(phone.get('v2-tab-0')).toHaveText('Chat')
  // The place for adding a shop is closed to a salesman, who lands on the home.
  await phone.open('/v2/dukan-jodo')
  await phone.page.waitForURL('**/home')

  await phone.get('v2-setting-kholo').tap()
  // The wait for the download begins together with the tap. Begun after it, it could miss the
  // event.
  const [log] = await Promise.all([phone.page.waitForEvent('download'), phone.get('v2-setting-log').tap()])
  expect(log.suggestedFilename()).toMatch(/^brevanto-log-[\dT-]+\.txt$/)
})

/** In place of the lens: a picture into which a test puts what the phone sees. */
function seeQr() {
  // This function is sent to the page as text, so it can use nothing from the module around it,
  // only what the browser has.
  navigator.mediaDevices.getUserMedia = async () => {
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: 960, height: 1280 })
    const context = canvas.getContext('2d')!
    const draw = async () => {
      context.fillStyle = '#998'
      context.fillRect(0, 0, canvas.width, canvas.height)
      if (window.seenQr) {
        const code = new Image(480, 480)
        // Encoded, because a bare # in the drawing would cut off the rest of the address.
        code.src = `data:image/svg+xml,${encodeURIComponent(window.seenQr)}`
        await code.decode()
        // Centred: (960 - 480) / 2 is 240 from the left and (1280 - 480) / 2 is 400 from the top.
        context.drawImage(code, 240, 400, 480, 480)
      }
      // Asked for only when the drawing before is done, so a slow decode can't overlap with the
      // next. The steady repainting also keeps new frames coming into the stream.
      setTimeout(draw, 100)
    }
    void draw()
    return canvas.captureStream()
  }
}

declare global {
  interface Window {
    seenQr?: string
  }
}

road('a phone signs in a computer by its QR code, and throws it out', async ({ phone, standIn }) => {
  // Set before signing in, so every page that loads from here on has the canvas for a camera.
  await phone.page.addInitScript(seeQr)
  await standIn.call('POST /standin/config', { features: { device_link: { on: true } } })
  const show = async (picture: string) => {
    // The value lives on the window and is lost with a reload, so it is set again for each scan,
    // before the scanner opens.
    await phone.page.evaluate((seen) => Object.assign(window, seen), { seenQr: picture })
    await phone.get('v2-link-scan').tap()
  }
  const scan = async (form: object) => {
    // The form comes last and so wins over the two defaults. What comes back is a function that
    // asks for the state of just this code, since each scan has its own.
    const { qr, picture } = await standIn.call('POST /standin/desktop', { browser: 'Chrome', os: 'Windows', ...form })
    await show(picture)
    return () => standIn.call(`GET /standin/desktop/state?qr=${encodeURIComponent(qr)}`)
  }
  await phone.signIn(OWNER)
  await phone.get('v2-setting-kholo').tap()
  await phone.get('v2-setting-desktop').tap()
  await expect(phone.page.getByText('No desktop linked')).toBeVisible()
  // A readable code with a foreign content: it must be refused for what it says, not for being
  // unreadable.
  await show(renderSVG('https://www.example.org/'))
  await expect(phone.page.getByText('This is not a Brevanto QR')).toBeVisible()
  await scan({ state: 'expired' })
  await expect(phone.page.getByText('This QR has expired')).toBeVisible()
  await scan({ state: 'used' })
  await expect(phone.page.getByText('This QR was already used')).toBeVisible()

  const state = await scan({})
  await expect(sheet(phone).getByText('Chrome · Windows')).toBeVisible()
  // Scanning alone lets nobody in. The computer is still 'waiting' here and becomes 'in' only
  // after the tap on yes.
  expect(await state()).toEqual({ state: 'waiting' })
  await phone.get('v2-link-haan').tap()
  const desktop = phone.page.locator('[data-testid^="v2-link-device-"]')
  await expect(desktop).toContainText('Chrome · Windows')
  expect(await state()).toMatchObject({ state: 'in', name: 'Ramesh' })

  await phone.offline()
  await phone.page.goBack()
  await phone.get('v2-setting-kholo').tap()
  await phone.get('v2-setting-desktop').tap()
  await expect(phone.get('v2-link-galti')).toBeVisible()
  // A list that couldn't be fetched must not be shown as an empty one.
  await expect(phone.page.getByText('No desktop linked')).toHaveCount(0)
  await phone.offline(false)
  // The locator looks anew at each use, so it also fits the list that is loaded after the network
  // is back.
  await desktop.getByRole('button').tap()
  await phone.get('v2-link-hatao-haan').tap()
  await expect(phone.page.getByText('No desktop linked')).toBeVisible()
  expect(await state()).toEqual({ state: 'out' })
})
