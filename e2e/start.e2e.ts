import { expect, road } from './road.ts'

road('a manager signs in and sees his shops', async ({ phone }) => {
  await phone.signInByHand('9000000003')
  await expect(phone.page.getByText('Balaji Wines Main Road').first()).toBeVisible()
  await phone.screenshot('home')
})

road('a browser that loses the answer does not ask again by itself', async ({ phone, standIn }) => {
  await phone.open()
  await phone.page.evaluate(() => fetch('/api/app/version-check').then((answer) => answer.text()))
  await standIn.call('POST /standin/fail', { path: '/standin/phone/send', cut: true })
  const answer = await phone.page.evaluate(() =>
    fetch('/standin/phone/send', { method: 'POST', body: '{"phone":"+919000000001"}' }).then(
      () => 'answered',
      () => 'lost',
    ),
  )
  expect(answer).toBe('lost')
  expect(await standIn.call('GET /standin/code?phone=9000000001')).toHaveProperty('code')
})
