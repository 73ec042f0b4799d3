/*
 * Taps Save in the gallery's expense form while calls fail, and checks that no amount is lost or
 * booked twice. Three amounts meet three troubles: a cut POST, a cut POST whose follow-up GET is
 * refused too, and no network at all. The list grows from step to step, so the steps depend on
 * their order.
 */
import { expect, road } from './road.ts'

const EXPENSES = '/api/finance/expenses'

road('an expense over a bad line is booked once, and the form says what it knows', async ({ phone, standIn }) => {
  await phone.signIn('9000000003')
  await phone.open('/gallery.html?phone#SureSave')
  const booked = phone.get('sure-expenses').getByRole('listitem')
  const [amount, save, trouble] = [phone.get('sure-amount'), phone.get('sure-save'), phone.get('sure-trouble')]

  await amount.fill('250')
  await standIn.call('POST /standin/fail', { path: EXPENSES, method: 'POST', cut: true })
  await save.tap()
  await expect(booked).toHaveText(['₹250'])
  await expect(trouble).toBeHidden()

  await amount.fill('300')
  await standIn.call('POST /standin/fail', { path: EXPENSES, method: 'POST', cut: true })
  // With the GET refused as well, the form can't find out what became of the POST. It locks the
  // amount, and the next tap settles the same ₹300 instead of booking another.
  await standIn.call('POST /standin/fail', { path: EXPENSES, method: 'GET', status: 400 })
  await save.tap()
  await expect(trouble).toHaveText('Not known yet whether this was saved.')
  await expect(amount).toBeDisabled()
  await save.tap()
  await expect(booked).toHaveText(['₹300', '₹250'])

  await amount.fill('350')
  await phone.page.context().setOffline(true)
  await save.tap()
  await expect(trouble).toHaveText('Not saved. Check your network and try again.')
  await expect(amount).toHaveValue('350')
  await phone.page.context().setOffline(false)
  await save.tap()
  await expect(booked).toHaveText(['₹350', '₹300', '₹250'])
  expect((await standIn.call('GET /standin/world')).expenses).toHaveLength(3)
})
