/*
 * Takes files into a group and hands them out again, whole or as a thumbnail. An upload brings
 * either the file itself or the hash of bytes that ChatMedia already holds, and both ways end in
 * media.take. Downloads go through `seen`, which finds the file and checks the person before
 * answerPicture gets anything.
 */
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { answerPicture, type Shown } from '../media/answerPicture.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'
import { ChatMedia } from './ChatMedia.ts'
import { Chats } from './Chats.ts'
import { takesPdf } from './groupPolicy.ts'

export default area((api, world) => {
  api.post('/api/chat/groups/:group/media', async (c) => {
    const group = world.get(Chats).group(c.req.param('group'))
    const me = world.who(c)
    group.of(me)
    const media = world.get(ChatMedia)
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const file = form.get('file')
    if (file instanceof Blob) {
      // Whether a PDF may come in depends on the group, the person and the present time, so it is
      // asked anew for each uploaded file.
      const pdfAllowed = takesPdf(group, me, world.clock.now())
      const bytes = new Uint8Array(await file.arrayBuffer())
      return Response.json(media.take(group, { name: file.name, mime: file.type, bytes, pdfAllowed }))
    }
    // No file came, so the bytes are looked up by their hash; they are always taken as a JPEG.
    const known = media.prechecked.get(String(form.get('precheck_sha256')))
    if (!known) refuse(404, { code: 'precheck_not_found', error: 'The file itself is needed' })
    return Response.json(media.take(group, { name: String(form.get('filename')), mime: 'image/jpeg', bytes: known }))
  })

  api.get('/api/chat/media/:id', (c) => answerPicture(seen(world, world.who(c), c.req.param('id'))))
  api.get('/api/chat/media/:id/thumb', (c) => answerPicture(seen(world, world.who(c), c.req.param('id')), 'small'))
})

/** Files are for members of their group only. */
function seen(world: World, person: Person, id: string): Shown {
  const pictures = world.get(Pictures)
  // Pictures is asked first and applies its own check in seenBy. Any other id is looked up in
  // ChatMedia, where the group is known only after the lookup, so membership is checked after it.
  if (pictures.has(id)) return pictures.seenBy(person, id)
  const { groupId, attachment, ...files } = world.get(ChatMedia).withId(id)
  world.get(Chats).group(groupId).of(person)
  return { mime: attachment.mime, ...files }
}
