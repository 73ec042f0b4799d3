/*
 * Checks which environment a build's word stands for: case doesn't matter, but a space at the end
 * makes it unknown.
 */
import { expect, test } from 'vitest'
import { isCollecting, readEnvironment } from './environment.ts'

test.each([
  ['PROD', 'production', true],
  ['Stage', 'staging', true],
  ['production ', 'development', false],
  ['', 'development', false],
])('a build for %j is one for %s', (word, environment, collects) => {
  expect([readEnvironment(word), isCollecting(readEnvironment(word))]).toEqual([environment, collects])
})
