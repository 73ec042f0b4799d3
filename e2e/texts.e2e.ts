import { expect, installedRoad as road } from './road.ts'

road('all five languages are there without a network', async ({ phone, standIn }) => {
  // Only who has signed in once keeps the app on his phone.
  await phone.signIn('9000000001')
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.signOut()
  await expect(phone.get('v2-login-aage')).toBeVisible()
  await standIn.stop()
  for (const [language, lang, word] of [
    ['te', 'te', 'భాష ఎంచుకోండి'],
    ['kn', 'kn', 'ಭಾಷೆ ಆರಿಸಿ'],
    ['hi', 'hi', 'भाषा चुनिए'],
    ['hinglish', 'hi-Latn', 'Bhasha chuniye'],
    ['en', 'en', 'Choose language'],
  ]) {
    // What a choice on the way in leaves behind.
    await phone.page.evaluate((chosen) => localStorage.setItem('language', chosen!), language)
    await phone.open()
    await expect(phone.page.locator(`html[lang=${lang}]`)).toContainText(word!)
  }
  await standIn.startAgain()
})
