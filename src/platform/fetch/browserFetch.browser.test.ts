/*
 * Compares the answer given with a listener to that of plain `fetch`, then checks how both kinds
 * of failure arrive.
 */
import { expect, test } from 'vitest'
import { browserFetch } from './browserFetch.ts'

test('tells how much has left, and answers as fetch does', async () => {
  const sent: number[] = []
  const body = new Blob([new Uint8Array(300_000)])
  const ask = () => new Request('/nobody-lives-here.json', { method: 'POST', body })
  const answer = await browserFetch(ask(), (bytes) => sent.push(bytes))
  const plain = await browserFetch(ask())
  expect(sent.at(-1)).toBe(300_000)
  expect([answer.status, answer.headers.get('content-type'), await answer.text()]).toEqual([
    plain.status,
    plain.headers.get('content-type'),
    await plain.text(),
  ])
})

test('ends when the caller gives up, and when nobody answers', async () => {
  const stop = new AbortController()
  const waiting = browserFetch(new Request('/', { method: 'POST', body: 'x', signal: stop.signal }), () => {})
  // Comes while the body is still being read, before anything is sent.
  stop.abort(new Error('enough'))
  await expect(waiting).rejects.toThrow('enough')
  // The empty listener matters: without it `fetch` would be asked instead of `send`.
  await expect(browserFetch(new Request('http://localhost:1/'), () => {})).rejects.toThrow(TypeError)
})
