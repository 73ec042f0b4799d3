/*
 * Lets a manager answer six queries on a sheet's photo one by one, look over the answers and close
 * the day's queries, with the line breaking at one answer and at the close. After the answers and
 * at each page that follows, it makes sure that the app doesn't take closed queries for a closed
 * day. The number of open queries at the start and at the end ties the steps together: 7 − 6 = 1.
 */
import { expect, road } from './road.ts'

const MANAGER = '9000000003'

road(
  'a manager answers the desk on the photo, and closes the day though the line breaks',
  async ({ phone, standIn }) => {
    await phone.signIn(MANAGER)
    await phone.get('v2-tab-1').tap()
    await expect(phone.get('sawaal-pravesh')).toContainText('7 queries open')
    await phone.get('sawaal-pravesh').tap()
    await phone.page.locator('[data-testid^="sawaal-din-"]').first().tap()
    await phone.get('sawaal-ek-ek').tap()

    // The cell is seen whole between the header and the sheet.
    await phone.get('sawaal-dabba').waitFor()
    const cell = (await phone.get('sawaal-dabba').boundingBox())!
    const sheet = (await phone.get('sawaal-sheet').boundingBox())!
    expect(cell.y).toBeGreaterThan(64)
    // `y` is the upper edge, so the height is added to get the lower one. A cell at 100 with a
    // height of 40 ends at 140, and the sheet has to begin below that.
    expect(cell.y + cell.height).toBeLessThan(sheet.y)

    for (const place of [1, 2, 3, 4, 5, 6]) {
      await expect(phone.page.getByText(`${place} of 6`)).toBeVisible()
      // One of the six gets a typed number instead of the offered answer, with blanks around it.
      // The review further down must show this 45000 as changed.
      if (place === 5) {
        await phone.get('sawaal-jawab--1').tap()
        await phone.get('sawaal-likho').fill(' 45000 ')
      } else await phone.get('sawaal-jawab-1').tap()
      // The failed save must leave the query and the chosen answer in place, because the second
      // save follows without choosing again. The next round then expects `3 of 6`.
      if (place === 2) {
        await phone.offline()
        await phone.get('sawaal-save').tap()
        await expect(phone.page.getByText('Not saved.')).toBeVisible()
        await phone.offline(false)
      }
      await phone.get('sawaal-save').tap()
    }

    // The day's sheet isn't even approved yet.
    const saysNothingOfTheDay = async () => {
      const page = phone.page.locator('dialog[open]').last()
      await expect(page).toContainText("Close the sale and its money in the shop's chat.")
      await expect(page).not.toContainText(/day (is )?(closed|ready)|ready to close|everything is ready/i)
    }
    await saysNothingOfTheDay()
    await phone.get('sawaal-band-chalo').tap()
    await expect(phone.get('sawaal-badla')).toContainText('45000')
    await saysNothingOfTheDay()
    await standIn.call('POST /standin/fail', { path: '/api/sales/day-queries', method: 'POST', cut: true })
    // Tapped once, though the request is made to fail just before. The app has to get over the
    // break without a second tap.
    await phone.get('sawaal-band-karo').tap()
    await expect(phone.page.getByText('Queries closed by Vikram Rao')).toBeVisible()
    await saysNothingOfTheDay()
    await phone.get('sawaal-din-back').tap()
    await phone.get('sawaal-chhanni-all').tap()
    await saysNothingOfTheDay()
    await phone.get('sawaal-suchi-back').tap()
    await expect(phone.get('sawaal-pravesh')).toContainText('1 queries open')
    // The message on the phone isn't proof enough, so the closed queries are also counted in what
    // the server holds.
    const { day_queries } = await standIn.call('GET /standin/world')
    expect(day_queries.filter(({ close }: { close?: object }) => close)).toHaveLength(2)
  },
)
