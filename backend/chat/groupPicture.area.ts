/*
 * Sets and removes a group's picture. Both requests pass `changed`, which refuses direct chats and
 * outdated revisions, and end in `show`, which stores the url under the next revision. Removing is
 * setting an empty url, so it counts up as well.
 */
import { looksLikeImage, probePage } from '#core/photos/imageHeader.ts'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { manager } from '../people/rights.ts'
import { Chats } from './Chats.ts'
import type { Group } from './Group.ts'

const LIMIT_KB = 200

/** A group's own picture, which all its members see. */
export default area((api, world) => {
  const changed = (me: Person, id: string, expected: unknown): Group => {
    const group = world.get(Chats).group(id)
    group.of(manager(me))
    if (group.form.kind === 'dm') refuse(403, 'A direct chat has no picture')
    // Without an expected revision the check is skipped. Form and query values are text, hence
    // `Number`: '4' matches 4.
    const isCurrent = expected === undefined || expected === null || Number(expected) === group.picture.revision
    return isCurrent ? group : refuse(409, { code: 'revision_conflict', error: 'The picture has changed' })
  }
  const show = (group: Group, url: string): Response => {
    const revision = group.picture.revision + 1
    group.picture = { url, revision }
    return Response.json({ avatar: group.picture, revision })
  }

  api.post('/api/chat/groups/:group/avatar', async (c) => {
    const me = world.who(c)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const group = changed(me, c.req.param('group'), form.get('expected_revision'))
    const file = form.get('file')
    // A missing file becomes zero bytes and is refused below as no photo.
    const bytes = file instanceof Blob ? new Uint8Array(await file.arrayBuffer()) : new Uint8Array()
    if (!(file instanceof Blob && looksLikeImage(bytes))) {
      return refuse(400, { code: 'invalid_image', error: 'This is no photo' })
    }
    const limit_kb = group.form.pictureLimitKb ?? LIMIT_KB
    // With the usual 200 that is 204,800 bytes, and exactly so many still pass.
    if (bytes.length > limit_kb * 1024) refuse(413, { code: 'image_too_large', limit_kb, error: 'Too large' })
    // An image whose size can't be read is kept as 0 by 0.
    const { width, height } = probePage(bytes) ?? { width: 0, height: 0 }
    const picture = { mime: file.type, width, height, bytes: async () => bytes }
    return show(group, `/api/chat/media/${world.get(Pictures).add(me.tenantId, picture)}`)
  })
  api.delete('/api/chat/groups/:group/avatar', (c) =>
    show(changed(world.who(c), c.req.param('group'), c.req.query('expected_revision')), ''),
  )
})
