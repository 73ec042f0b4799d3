/*
 * Feeds made-up browsers to `describeBrowser`, from one that tells its model to one with nothing
 * but a user agent.
 */
import { expect, test } from 'vitest'
import { describeBrowser } from './describeBrowser.ts'

/**
 * One brand that doesn't exist, the engine, and the one that should be shown.
 */
const brands = ['Not.A/Brand', 'Chromium', 'Google Chrome'].map((brand) => ({ brand }))
/**
 * Without `more` the detailed question is refused, and the name must come from brand and platform
 * alone.
 */
const browser = (platform: string, more?: { model: string; platformVersion: string }) => ({
  userAgent: 'Mozilla/5.0 (Android 14; Mobile; rv:140.0) Gecko/140.0',
  userAgentData: { brands, platform, getHighEntropyValues: async () => more ?? Promise.reject(new Error('refused')) },
})

test.each([
  [
    'a phone by its model',
    browser('Android', { model: 'SM-A155F', platformVersion: '14.0.0' }),
    { deviceName: 'SM-A155F', osName: 'Android', osVersion: '14' },
  ],
  [
    'a desktop by browser and system',
    browser('Linux', { model: '', platformVersion: '6.18.0' }),
    { deviceName: 'Google Chrome on Linux', osName: 'Linux', osVersion: '6.18' },
  ],
  [
    'a browser that tells little by that',
    browser('Android'),
    { deviceName: 'Google Chrome on Android', osName: 'Android', osVersion: '' },
  ],
  [
    'a browser that tells nothing as unknown',
    { userAgent: browser('').userAgent },
    { deviceName: 'Unknown Device', osName: 'android', osVersion: 'Android 14; Mobile; rv:140.0' },
  ],
])('names %s', async (_what, given, described) => {
  // Zeros at the end of a version go: '14.0.0' becomes '14', '6.18.0' becomes '6.18'.
  expect(await describeBrowser(given)).toEqual(described)
})
