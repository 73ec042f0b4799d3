import { expect, road } from './road.ts'

road('all five languages are there without a network', async ({ phone, standIn }) => {
  await phone.open()
  await expect(phone.page.locator('html[lang=en]')).toBeVisible()
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await standIn.stop()
  for (const [language, lang, word] of [
    ['te', 'te', 'లాగిన్'],
    ['kn', 'kn', 'ಲಾಗಿನ್'],
    ['hi', 'hi', 'लॉगिन'],
    ['hinglish', 'hi-Latn', 'Login'],
    ['en', 'en', 'Login'],
  ]) {
    // What a choice on the way in leaves behind.
    await phone.page.evaluate((chosen) => localStorage.setItem('language', chosen!), language)
    await phone.open()
    await expect(phone.page.locator(`html[lang=${lang}]`)).toContainText(word!)
  }
  await standIn.startAgain()
})
