/*
 * Draws the members' section with two people of one name and expects the end of each one's phone
 * number beside them.
 */
import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testView } from '#kit/testView.tsx'
import { MembersSection } from './MembersSection.tsx'
import { PrivateGroupState } from './PrivateGroupState.ts'

test('two people of one name can be told apart before one of them is let into a group', async () => {
  const { platform, world } = testApp()
  const { app, place, redraw } = testView(null, platform)
  const people = world.get(People)
  const manager = people.known('9000000003')
  const { tenantId, firstName, lastName, role, shopIds } = manager
  // Name, role and shops are taken over from the first one; only the id and the phone differ, so
  // nothing but the phone can tell them apart on the screen.
  people.add({ id: 'other', tenantId, firstName, lastName, role, shopIds, phone: '9000000777' })
  await signIn({ app, world }, '9000000001')
  const state = new PrivateGroupState(app, undefined)
  await state.members.load()
  redraw(<MembersSection state={state} />)
  await expect.poll(() => place.textContent?.match(/••\d{3}/g)).toEqual(['••003', '••777'])
})
