/*
 * Checks what the app needs from the browser beneath it: sign-in, requests without an answer,
 * storage, the size of letters and the lack of newer JavaScript. The roads don't build on each
 * other. Where one changes the browser, by a script, a setting or a route, it does so before the
 * page load that is to feel it.
 */
import { expect, road } from './road.ts'

road('a manager signs in and sees his shops', async ({ phone }) => {
  await phone.signInByHand('9000000003')
  await expect(phone.page.getByText('Balaji Wines Main Road').first()).toBeVisible()
  await phone.screenshot('home')
})

road('a browser that loses the answer does not ask again by itself', async ({ phone, standIn }) => {
  await phone.open()
  // An answered request first, which can leave an open connection behind. It is when such a reused
  // connection breaks that a browser may send a request again by itself.
  await phone.page.evaluate(() => fetch('/api/app/version-check').then((answer) => answer.text()))
  await standIn.call('POST /standin/fail', { path: '/standin/phone/send', cut: true })
  // Both outcomes become a word, since a rejected `fetch` would otherwise throw out of `evaluate`.
  const answer = await phone.page.evaluate(() =>
    fetch('/standin/phone/send', { method: 'POST', body: '{"phone":"+919000000001"}' }).then(
      () => 'answered',
      () => 'lost',
    ),
  )
  expect(answer).toBe('lost')
  // There is a code, so the request did arrive and it was just its answer that got lost.
  expect(await standIn.call('GET /standin/code?phone=9000000001')).toHaveProperty('code')
})

road('a phone whose storage never answers says so, and may try again', async ({ phone }) => {
  const { page } = phone
  await phone.open()
  await expect(phone.get('v2-login-aage')).toBeVisible()
  // Runs before the page's own scripts at each load. The first load leaves a mark in
  // `sessionStorage`, which outlives a reload, and makes requests to IndexedDB deaf; the next load
  // finds the mark and leaves them alone.
  await page.addInitScript(() => {
    if (!sessionStorage.getItem('works')) IDBRequest.prototype.addEventListener = () => {}
    sessionStorage.setItem('works', 'next time')
  })
  await phone.open()
  await expect(page.getByText('can’t keep anything')).toBeVisible()
  // The deaf requests last as long as the document, so the button has to bring a new load.
  await page.getByRole('button').tap()
  await expect(phone.get('v2-login-aage')).toBeVisible()
})

road('letters are as large as the phone is set to, until they no longer fit', async ({ phone }) => {
  const settings = await phone.page.context().newCDPSession(phone.page)
  const sizes: number[] = []
  for (const scale of [1, 1.3, 3]) {
    await settings.send('Emulation.setEmulatedOSTextScale', { scale })
    await phone.open()
    sizes.push(
      await phone.get('v2-login-aage').evaluate((button) => Number.parseFloat(getComputedStyle(button).fontSize)),
    )
  }
  const [usual] = sizes
  // Sizes are compared with the one at scale 1. Scale 1.3 has to give 1.3 times that, but 3 stops
  // at 1.5. `closeTo` with one digit allows a difference below 0.05.
  expect(sizes.map((size) => size / usual!)).toEqual([1, expect.closeTo(1.3, 1), expect.closeTo(1.5, 1)])
})

road('beside large letters a chat still tells which shop it belongs to', async ({ phone }) => {
  const { page, get } = phone
  await page.setViewportSize({ width: 360, height: 640 })
  const settings = await page.context().newCDPSession(page)
  await settings.send('Emulation.setEmulatedOSTextScale', { scale: 1.5 })
  await phone.signIn('9000000003')
  await page.getByText('Balaji Wines Main Road').first().tap()
  // Text that is cut off makes `scrollHeight` larger than `clientHeight`; one pixel is left for
  // rounding.
  const isWhole = (name: Element) => name.scrollHeight <= name.clientHeight + 1
  expect(await get('chat-header-title').locator('h1').evaluate(isWhole)).toBe(true)
})

road('with large letters an amount beside its label is seen whole', async ({ phone }) => {
  const { page, get } = phone
  await page.setViewportSize({ width: 360, height: 640 })
  const settings = await page.context().newCDPSession(page)
  await settings.send('Emulation.setEmulatedOSTextScale', { scale: 1.3 })
  await phone.signIn('9000000006')
  await get('v2-tab-3').tap()
  await get('v2-skhate-likho').tap()
  const amount = get('v2-hisaab-cash')
  await amount.fill('1234567.50')
  // Anything above 0 is the width of the amount that has slid out of the field.
  expect(await amount.evaluate((field) => field.scrollWidth - field.clientWidth)).toBeLessThanOrEqual(0)
})

/** Runs in the page and in its workers: takes away what Chrome 109 doesn't have yet. */
function growOld() {
  // The prototype shared by the built-in iterators has no name of its own in an old browser, so it
  // is reached by two steps up from an array's iterator.
  const iterators = Object.getPrototypeOf(Object.getPrototypeOf([].values()))
  // Pairs of a place and the names to take from it, parted by blanks. Workers have no
  // `HTMLElement`, so an empty object stands in there. The function travels as text, so it must
  // not use anything from outside itself.
  const lacks: [object, string][] = [
    [globalThis, 'CloseWatcher Float16Array Iterator'],
    [AbortSignal, 'any'],
    [Array, 'fromAsync'],
    [Array.prototype, 'toReversed toSorted toSpliced with'],
    [globalThis.HTMLElement?.prototype ?? {}, 'popover hidePopover showPopover togglePopover'],
    [iterators, 'drop every filter find flatMap forEach map reduce some take toArray'],
    [Map, 'groupBy'],
    [Map.prototype, 'getOrInsert getOrInsertComputed'],
    [Math, 'sumPrecise'],
    [Object, 'groupBy'],
    [Promise, 'try withResolvers'],
    [RegExp, 'escape'],
    [Set.prototype, 'difference intersection isDisjointFrom isSubsetOf isSupersetOf symmetricDifference union'],
    [Uint8Array, 'fromBase64 fromHex'],
    [Uint8Array.prototype, 'setFromBase64 setFromHex toBase64 toHex'],
    [URL, 'canParse parse'],
  ]
  // `Reflect.deleteProperty` doesn't throw where a name isn't there or can't be deleted, so the
  // list may name more than this browser has.
  for (const [place, names] of lacks) for (const name of names.split(' ')) Reflect.deleteProperty(place, name)
}

road('a phone whose browser gets no newer versions opens chats, stock and papers', async ({ phone }) => {
  const { page, get } = phone
  await page.addInitScript(growOld)
  // An init script reaches pages but not workers. Their files are caught on the way instead, and
  // get the function and its call put in front of their own text.
  await page.context().route(/\/(\w+Thread|databaseWorker|pdfReader)\b/, async (call) => {
    const answer = await call.fetch()
    await call.fulfill({ response: answer, body: `(${growOld})();${await answer.text()}` })
  })
  await phone.signIn('9000000003')
  await page.getByText('Balaji Wines Main Road').first().tap()
  await expect(get('v2-chat-suchi')).toBeVisible()
  await page.goBack()
  await get('v2-tab-2').tap()
  await get('v2-stock-parcha-kholo').tap()
  await get('v2-file-kholo-stock-parcha').tap()
  await expect(get('inline-pdf-page-1').locator('img')).toBeVisible()
})
