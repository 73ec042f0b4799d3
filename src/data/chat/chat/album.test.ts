/*
 * Checks how single photo messages are gathered into albums by their metadata alone, which of them
 * are refused, and how high a photo stands in its bubble. The messages go through
 * `readChatMessage`, as the server's do, so the cases also cover metadata of the wrong type.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { bubblePhotoSize, groupAlbums, v2SourceHasDetails } from './album.ts'
import { type ChatMessage, readChatMessage } from './ChatMessage.ts'

/**
 * `more` comes last, so a case can replace even the attachment or the sender.
 */
const photo = (id: string, metadata: object, more: object = {}) =>
  readChatMessage(
    new JsonFields({ id, group_id: 'g', sender_id: 's', seq: 1, attachments: [{ kind: 'image' }], metadata, ...more }),
  )
const of = (index: unknown, count: unknown = 3, album_id: unknown = 'a') => ({
  album_id,
  album_index: index,
  album_count: count,
})

test('photos that were sent together are one album, in their order, also when one is lost', () => {
  const albums = groupAlbums([photo('c', of(2)), photo('a', of(0)), photo('x', {})])
  expect([...albums.keys()].map(({ id }) => id)).toEqual(['a', 'c'])
  const [first, second] = albums.values()
  // Each photo leads to the same album object, not to a copy. The count stays 3 although only two
  // have come.
  expect(first).toBe(second)
  expect(first).toMatchObject({ count: 3, messages: [{ id: 'a' }, { id: 'c' }] })
})

test('photos on their way stand in their album already, and in nobody else’s', () => {
  // A waiting photo has neither sender nor attachment yet: the reader stands in as its sender, and
  // its one local path makes it a photo.
  const going = (index: number): ChatMessage => ({
    ...photo('', of(index), { sender_id: null, attachments: [] }),
    sendState: 'uploading',
    localMediaPaths: [`${index}.jpg`],
  })
  const messages = [photo('a', of(0)), going(1), going(2)]
  const [album] = groupAlbums(messages, 's').values()
  expect(album).toMatchObject({ key: 'g/s/a', messages })
  // For another reader the two waiting photos fall under `g/other/a`, which leaves the sent one
  // alone in `g/s/a`.
  expect(groupAlbums(messages, 'other').get(messages[0]!)?.messages).toHaveLength(1)
})

// The first two cases fail when the group is compared as a whole, the others already when the
// place of the single photo is read.
test.each<[why: string, photos: ReturnType<typeof photo>[]]>([
  ['two with the same place', [photo('a', of(0)), photo('b', of(0))]],
  ['two counts', [photo('a', of(0, 3)), photo('b', of(1, 4))]],
  ['a place beyond the count', [photo('a', of(3))]],
  ['an album of one', [photo('a', of(0, 1))]],
  ['a number as text', [photo('a', of('0'))]],
  ['hidden', [photo('a', of(0), { hidden: true })]],
  ['nobody behind it', [photo('a', of(0), { sender_id: null })]],
  ['a file', [photo('a', of(0), { attachments: [{ kind: 'file' }] })]],
])('no album: %s', (_why, photos) => expect(groupAlbums(photos).size).toBe(0))

test('what a photo brings besides itself', () => {
  const has = (metadata: object, more?: object) => v2SourceHasDetails(photo('a', metadata, more))
  expect([has({ ...of(0), chat_intent: 'normal_photo' }), has(of(0), { body: ' ' })]).toEqual([false, false])
  expect([
    has(of(0), { body: 'Aaj' }),
    has(of(0), { reply_to_id: 'x' }),
    has({ ...of(0), chat_intent: 'bill' }),
  ]).toEqual([true, true, true])
})

// At 236 wide, 1000 × 4000 would be 944 high and is cut to 360; 4000 × 1000 would be 59 and is
// raised to 120. Without a size a fixed height stands in.
test('a photo stands between 120 and 360 high', () => {
  const heights = [
    [1000, 4000],
    [4000, 1000],
    [236, 200],
    [0, 0],
  ].map(([width, height]) => bubblePhotoSize({ width: width!, height: height! }).height)
  expect(heights).toEqual([360, 120, 200, 314.67])
})
