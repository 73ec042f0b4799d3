/*
 * A screen for tests: the test sets `screen`, and the watchers answer from it at the moment of
 * each call.
 */
import type { ScreenPicture } from './ScreenPicture.ts'

/** `screen` says how it is. Each picture is one byte: how many there were before. */
export function testScreenPicture(): ScreenPicture & {
  readonly screen: { isTouched: boolean; hasChanged: boolean; isBroken: boolean; drawn: number; watchers: number }
} {
  // One object for all watchers, so `drawn` runs on across them.
  const screen = { isTouched: false, hasChanged: true, isBroken: false, drawn: 0, watchers: 0 }
  return {
    screen,
    watch: async () => {
      screen.watchers += 1
      return {
        isTouched: () => screen.isTouched,
        hasChanged: () => screen.hasChanged,
        draw: async () => {
          // Rejects before counting, so that `drawn` holds finished pictures only.
          if (screen.isBroken) throw new Error('No picture')
          screen.drawn += 1
          return new Uint8Array([screen.drawn - 1])
        },
        end: () => {
          screen.watchers -= 1
        },
      }
    },
  }
}
