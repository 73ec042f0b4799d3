/*
 * Gives documents to a fresh AppConfig and reads the answers back through its getters, beside what
 * the built-in tables say. Most cases mix good and bad entries, because a bad one has to fall back
 * alone without spoiling its neighbours. The last test also watches through MobX and reads the
 * log, where ignored paths are named.
 */
import { autorun } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { AppConfig } from './AppConfig.ts'
import type { SettingKey } from './settings.ts'

let app: App
let config: AppConfig
beforeEach(() => {
  app = new App(testPlatform())
  config = app.get(AppConfig)
})

test('flags: the document, else the table, else off; "kill" beats "on"', () => {
  const flags = ['web_screens', 'device_link', 'sale_tray', 'upload_once', 'camera_auto_click', 'constructor']
  // The method is passed without its object, so it works only while it is bound to config.
  // "constructor" is a name that plain objects inherit: it must come out as false, not as
  // something found on a prototype.
  expect(flags.map(config.feature)).toEqual([true, false, true, false, false, false])
  config.apply({
    features: {
      web_screens: { on: true, kill: true },
      device_link: { on: true, kill: null, since_build: 7, colour: 1 },
      sale_tray: { on: 'no' },
      upload_once: true,
      camera_auto_click: { on: true, kill: 'no' },
      constructor: { on: true },
    },
  })
  // Entries of a wrong form change nothing: "no" for on leaves sale_tray at its built-in true, and
  // a bare true leaves upload_once off. A kill of null does not stop device_link, nor do the extra
  // fields. A flag without a built-in default is still read from the document.
  expect(flags.map(config.feature)).toEqual([false, true, true, false, false, true])
})

// The limits themselves are allowed: 1 is taken and 1.01 is not. A list of pauses is refused when
// it is empty, has 11 entries or holds a 0.
test.each<[SettingKey, unknown, boolean]>([
  ['camera.shake_max', 1, true],
  ['camera.shake_max', 1.01, false],
  ['camera.same_view_max', 0, true],
  ['image.jpeg_quality', 80.5, false],
  ['scanner.mode', 'base_with_filter', true],
  ['scanner.mode', 'base', false],
  ['scanner.gallery_import', false, true],
  ['scanner.gallery_import', 0, false],
  ['precheck.one_call_per_photo', false, false],
  ['upload.retry_backoff_s', [1, 3600], true],
  ['upload.retry_backoff_s', [], false],
  ['upload.retry_backoff_s', Array(11).fill(5), false],
  ['upload.retry_backoff_s', [0], false],
])('the setting %s may be %j: %s', (key, value, isTaken) => {
  // Read before the document is applied, since afterwards the built-in value may be covered.
  const builtIn = config.settingValue(key)
  config.apply({ settings: { [key]: value } })
  expect(config.settingValue(key)).toEqual(isTaken ? value : builtIn)
})

test('a photo whose shortest side would be longer than its longest keeps both built-in sides', () => {
  // A minimum of 3000 alone would fit the built-in maximum of 3000. Still both sides fall back, so
  // that one half of a wrong pair is never used, while the quality beside them is taken.
  const sides = { 'image.long_side_min_px': 3000, 'image.long_side_max_px': 2000 }
  config.apply({ settings: { ...sides, 'image.jpeg_quality': 70 } })
  expect(config.settingInt('image.long_side_min_px')).toBe(2400)
  expect(config.settingInt('image.long_side_max_px')).toBe(3000)
  expect(config.settingInt('image.jpeg_quality')).toBe(70)
  // An inherited name is no setting either, and ends at the last fallback, 0.
  expect(config.settingValue('toString' as SettingKey)).toBe(0)
})

test('a rule with a condition that this app does not know is no rule, and the built-in one holds', () => {
  const submit = config.reviewAction('review.submit_anyway')
  expect(submit).toMatchObject({ show: true, when: { reds_in_a_row_gte: 3 }, carry: { precheck_override: true } })
  const labels = { en: 'Send all the same', hi: 'फिर भी भेजें', te: '', fr: 'Envoyer' }
  const accepted = { show: true, when: { reds_in_a_row_gte: 5 }, label: labels, carry: { precheck_override: 1, x: 2 } }
  // Each variant spoils one part of the accepted rule: a count of 0, an unknown condition, a show
  // that is no boolean, a label in English only.
  for (const refused of [
    { ...accepted, when: { reds_in_a_row_gte: 0 } },
    { ...accepted, when: { moon: 'full' } },
    { ...accepted, show: 1 },
    { ...accepted, label: { en: 'Send' } },
  ]) {
    config.apply({ rules: { 'review.submit_anyway': refused, 'review.other': { show: true } } })
    // The very same object is expected: a refused rule is not merged into the built-in one.
    expect(config.reviewAction('review.submit_anyway')).toBe(submit)
  }
  expect(config.reviewAction('review.other')).toEqual({ key: 'review.other', show: false, when: {}, carry: {} })
  config.apply({ rules: { 'review.submit_anyway': accepted } })
  // Conditions and texts that are known come through. The empty "te", the unknown "fr" and the
  // unknown "x" are left out without costing the rule.
  expect(config.reviewAction('review.submit_anyway')).toEqual({
    key: 'review.submit_anyway',
    show: true,
    when: { reds_in_a_row_gte: 5 },
    label: { en: 'Send all the same', hi: 'फिर भी भेजें' },
    carry: { precheck_override: 1 },
  })
})

test('what is ignored is logged once, and readers hear each document come and go', async () => {
  const seen: unknown[] = []
  // One entry is expected for each apply and for clear, so a reader must never see new flags
  // beside an old version number.
  autorun(() => seen.push([config.feature('day_queries'), config.configVersion, config.string('cash.title')]))
  const document = {
    config_version: 4,
    moon: {},
    features: { day_queries: { on: true, colour: 'red' } },
    settings: { 'camera.zoom': 2 },
    strings: { 'cash.title': { en: 'Cash' } },
    rules: [],
  }
  config.apply(document)
  // The same faults come a second time, yet each path may stand in the log only once.
  config.apply({ ...document, config_version: 5 })
  config.clear()
  expect(seen).toEqual([
    [false, 0, undefined],
    [true, 4, undefined],
    [true, 5, undefined],
    [false, 0, undefined],
  ])
  const ignored = () => [
    ...app
      .get(RingLog)
      .dumpText()
      .matchAll(/config_ignored {2}\{"path":"(.*?)"/g),
  ]
  // The log is written later than apply returns, so the test has to wait for it.
  await vi.waitFor(() =>
    expect(ignored().map(([, path]) => path)).toEqual([
      'moon',
      'settings.camera.zoom',
      'features.day_queries.colour',
      'strings.cash.title',
      'rules',
    ]),
  )
})
