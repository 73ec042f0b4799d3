/*
 * Drives a `ChatSocket` through a fake clock and a fake `sockets.open`, so that reconnecting can
 * be checked to the millisecond without a network. `line` records every opened channel with its
 * listener, and the test plays the server by calling those listeners itself. The steps build on
 * each other: drops, overlapping reconnects, incoming frames, then the final close.
 */
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { testClock } from '#platform/clock/testClock.ts'
import type { SocketListener } from '#platform/sockets/Sockets.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { ChatSocket } from './ChatSocket.ts'

async function line() {
  const clock = testClock()
  const opened: { address: string; listener: SocketListener; isClosed: boolean }[] = []
  const sockets = {
    open: (address: string, listener: SocketListener) => {
      const channel = { address, listener, isClosed: false }
      opened.push(channel)
      const close = () => {
        channel.isClosed = true
        // The close is reported only after `close` has returned, so the caller never hears
        // `onClose` in the middle of its own call.
        queueMicrotask(listener.onClose)
      }
      return { send: () => true, close }
    },
  }
  const app = new App(testPlatform({ clock, sockets, defaultServerUrl: 'https://ws.example.com/ws' }))
  await app.session.saveSession({ token: 'a+b/c', userId: 'u', tenantId: 't', userName: '', email: '', role: '' })
  const hear = { onConnect: vi.fn(), onMessage: vi.fn(), onTyping: vi.fn(), onReceiptUpdate: vi.fn() }
  const socket = new ChatSocket(app, 'g/1', hear)
  return { clock, opened, socket, hear }
}

test('a dropped line comes back later and later, and there is never a second one', async () => {
  const { clock, opened, socket, hear } = await line()
  await socket.connect()
  expect(opened[0]!.address).toBe('wss://ws.example.com/ws/chat/ws?token=a%2Bb%2Fc&group_id=g%2F1')
  // Seconds before each new attempt; the second 30 shows that the last pause repeats.
  for (const seconds of [1, 2, 5, 10, 20, 30, 30]) {
    const before = opened.length
    opened.at(-1)!.listener.onClose()
    await clock.move(seconds * 1000 - 1)
    expect(opened).toHaveLength(before)
    await clock.move(1)
    expect(opened).toHaveLength(before + 1)
  }
  // Coming back to the app while an attempt is still under way.
  socket.reconnectNow()
  socket.reconnectNow()
  await clock.move(60_000)
  expect(opened.filter(({ isClosed }) => !isClosed)).toHaveLength(1)
  // The last channel but one has been given up, so its late `onOpen` must not count as a
  // connection.
  opened.at(-2)!.listener.onOpen()
  expect(socket.connected).toBe(false)
  opened.at(-1)!.listener.onOpen()
  expect([socket.connected, hear.onConnect.mock.calls.length]).toEqual([true, 1])

  // None of these may reach the listener: unreadable text, an array, a user id that is a number,
  // and a receipt for another group.
  const frames = ['no json', '[]', '{"type":"typing","user_id":5}', '{"type":"receipt_update","group_id":"other"}']
  for (const frame of frames) opened.at(-1)!.listener.onMessage(frame)
  opened.at(-1)!.listener.onMessage('{"type":"typing","user_id":"x"}')
  expect(hear.onTyping.mock.calls).toEqual([['x']])
  expect(hear.onReceiptUpdate).not.toHaveBeenCalled()

  const before = opened.length
  socket.close()
  // Longer than the longest pause, so a retry still pending after `close` would show up here.
  await clock.move(60_000)
  expect([opened.length, opened.at(-1)!.isClosed]).toEqual([before, true])
})
