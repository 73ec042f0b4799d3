import { expect, test } from 'vitest'
import { trustedUpdateUri } from './updateLink.ts'
import { compareVersions, isOlderVersion, SemanticVersion, stripBuildSuffix } from './versions.ts'

test.each([
  ['1.10.0', '1.9', 1],
  ['1.2', '1.2.1', -1],
  ['1.2', '1.2.0', 0],
  ['2.2.83+2561', '2.2.83', 0],
  [' v2.3 ', '2.2.99.5', 1],
  ['1.x.3', '1.0.3', 0],
])('%s against %s', (a, b, order) => {
  expect(Math.sign(compareVersions(a, b))).toBe(order)
  expect(isOlderVersion(a, b)).toBe(order < 0)
})

test('nothing is older than no version, and the endpoint knows three parts only', () => {
  expect(isOlderVersion('0.0.1', ' ')).toBe(false)
  const parse = (text: string) => Object.values(SemanticVersion.parse(text)).join('.')
  expect(['1.4.2+37', 'v2.0', '1.2.3.4', '1.x.3', ''].map(parse)).toEqual(['1.4.2', '2.0.0', '0.0.0', '1.0.3', '0.0.0'])
  expect(SemanticVersion.parse('1.10').compareTo(SemanticVersion.parse('1.9.9'))).toBeGreaterThan(0)
  expect(['1.4.2+37.a', 'v1+3', ' 2 '].map(stripBuildSuffix)).toEqual(['1.4.2', 'v1+3', '2'])
})

const sources = { storeId: 'com.shop', downloadHosts: ['get.shop.example'] }
const DOWNLOADS = 'https://get.shop.example/app/downloads/'

test.each([
  ['market://details?id=com.shop', undefined],
  [
    ' https://play.google.com/store/apps/details?hl=hi&id=com.shop ',
    'https://play.google.com/store/apps/details?id=com.shop&hl=hi',
  ],
  [`${DOWNLOADS}brevanto-2.3.0-2600-universal.apk?from=banner`, undefined],
  [`HTTPS://Get.Shop.Example/app/downloads/a/b.apk`, `${DOWNLOADS}a/b.apk`],
])('%s may renew the app', (link, opened = link) => {
  expect(trustedUpdateUri(link, sources)).toBe(opened)
})

test.each([
  '',
  'market://details?id=com.other',
  'market://details/x?id=com.shop',
  'market://details?id=com.shop&id=com.shop',
  'market://details?id=com.shop&referrer=x',
  'market://details?id=com.shop#x',
  'https://play.google.com:443/store/apps/details?id=com.shop',
  'https://me@play.google.com/store/apps/details?id=com.shop',
  'https://play.google.com/store/apps/details?id=com%2Eshop',
  DOWNLOADS,
  `${DOWNLOADS}a//b.apk`,
  `${DOWNLOADS}../b.apk`,
  `${DOWNLOADS}%2e%2e/b.apk`,
  `${DOWNLOADS}a\\b.apk`,
  `${DOWNLOADS}b.apk#`,
  `${DOWNLOADS}b\n.apk`,
  DOWNLOADS.replace('https', 'http').concat('b.apk'),
  DOWNLOADS.replace('https://', 'https://me@').concat('b.apk'),
  DOWNLOADS.replace('.example', '.example:443').concat('b.apk'),
  DOWNLOADS.replace('get.', 'get.evil.').concat('b.apk'),
  'javascript:alert(1)',
])('%j may not', (link) => {
  expect(trustedUpdateUri(link, sources)).toBeUndefined()
})

test('an older phone gets the package for its processor', () => {
  const forPhone = (name: string) => trustedUpdateUri(DOWNLOADS + name, sources, 'armeabi-v7a')
  expect(forPhone('brevanto-2.3.0-2600-universal.apk?x=1')).toBe(`${DOWNLOADS}brevanto-2.3.0-2600-armv7.apk?x=1`)
  expect(forPhone('brevanto.apk')).toBe(`${DOWNLOADS}brevanto-armv7.apk`)
  expect(forPhone('other.apk')).toBe(`${DOWNLOADS}other.apk`)
})
