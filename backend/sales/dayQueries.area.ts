/*
 * Serves the questions about a shop's day: listing days, showing one, answering, closing and
 * reopening. The routes for a single day first look it up for the person who asks, then check the
 * role where it matters, let the store change the day and answer with its new state. What a person
 * may do is worked out anew for each answer, so two people can see different flags on the same
 * day.
 */
import type { Context } from 'hono'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { done, fieldsOf, mayOnly, textOf } from '../answers.ts'
import { area } from '../area.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { DayQueries, type QueriedDay, type Question } from './DayQueries.ts'

export default area((api, world) => {
  const queries = world.get(DayQueries)
  const asked = (c: Context) => {
    const me = world.who(c)
    return { me, day: queries.of(me, c.req.param('shop') ?? '', c.req.param('date') ?? '') }
  }
  const path = '/api/sales/day-queries'

  api.get(path, (c) => {
    // Dates are compared as text, which suits ISO days. The empty string sorts before them and '9'
    // after a day such as 2030-01-31, so a missing bound leaves that side open.
    const { shop_id, from = '', to = '9' } = c.req.query()
    const days = queries
      .seenBy(world.who(c))
      .filter(({ shop, date }) => (!shop_id || shop.id === shop_id) && date >= from && date <= to)
    return done({ days: days.map(lineJson) })
  })

  api.get(`${path}/:shop/:date`, (c) => {
    const { me, day } = asked(c)
    return done({ day: dayJson(me, day) })
  })

  api.post(`${path}/:shop/:date/answer`, async (c) => {
    const { me, day } = asked(c)
    const fields = await fieldsOf(c)
    // Answered directly and not by refuse, since the body carries a code next to its message.
    if (!mayAnswer(me, day)) return Response.json({ message: 'The day is closed', code: 'day_closed' }, { status: 409 })
    queries.answer(me, day.questions, textOf(fields, 'key'), Number(fields.choice), textOf(fields, 'value'))
    return done({ day: dayJson(me, day) })
  })

  api.post(`${path}/:shop/:date/close`, async (c) => {
    const { me, day } = asked(c)
    mayOnly(me, ['owner', 'manager'], 'close_day')
    queries.close(me, day, textOf(await fieldsOf(c), 'reason'))
    return done({ day: dayJson(me, day) })
  })

  api.post(`${path}/:shop/:date/reopen`, async (c) => {
    const { me, day } = asked(c)
    mayOnly(me, ['owner'], 'reopen_day')
    queries.reopen(day, textOf(await fieldsOf(c), 'reason'))
    return done({ day: dayJson(me, day) })
  })

  /** `{ shop_id, date?, questions }`: what the desk asks about a day from now on; today unless said. */
  api.post('/standin/questions', async (c) => {
    const fields = await fieldsOf(c)
    const date = (fields.date ?? businessToday(world.clock.now())) as IsoDay
    const shop = world.get(Shops).withId(fields.shop_id)!
    const day: QueriedDay = { shop, date, questions: fields.questions as Question[] }
    queries.put(day)
    return Response.json(lineJson(day))
  })
})

/**
 * A closed day still takes answers from the owner, but from nobody else.
 */
const mayAnswer = ({ role }: Person, { close }: QueriedDay) => !close || role === 'owner'

/**
 * The short form for lists: it counts the questions and leaves out their content. An answer counts
 * as soon as it is truthy.
 */
const lineJson = ({ shop, date, questions, close }: QueriedDay) => ({
  shop_id: shop.id,
  shop_name: shop.name,
  date,
  asked: questions.length,
  answered: questions.filter(({ answer }) => answer).length,
  closed: close !== undefined,
})

/**
 * The flags follow the role checks of the routes, so a change to one needs a change to the other.
 * The close key is missing, not null, while the day is open.
 */
const dayJson = (me: Person, day: QueriedDay) => ({
  shop_id: day.shop.id,
  shop_name: day.shop.name,
  date: day.date,
  questions: day.questions,
  role: me.role,
  can_answer: mayAnswer(me, day),
  can_close: !day.close && ['owner', 'manager'].includes(me.role),
  can_reopen: day.close !== undefined && me.role === 'owner',
  ...(day.close && { close: day.close }),
})
