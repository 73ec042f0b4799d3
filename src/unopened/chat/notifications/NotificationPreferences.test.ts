/*
 * Checks how preferences are read from the shapes in which servers send them, and how they are
 * written back. The first test feeds in wrapped, flat and odd answers; the second sends one record
 * through reading and writing.
 */
import { expect, test } from 'vitest'
import { preferencesJson, readPreferences, usualPreferences } from './NotificationPreferences.ts'

const usual = { inApp: true, push: true, email: false, sms: false, whatsapp: false }

test.each([
  [{ data: { channels: { push: false } } }, { ...usual, push: false }],
  [[{ channels: { in_app: false } }, { channels: {} }], { ...usual, inApp: false }],
  [{ preferences: { push_enabled: false, emailEnabled: true } }, { ...usual, push: false, email: true }],
  [
    { channels: [], sms_enabled: true },
    { ...usual, sms: true },
  ],
  [
    { channels: { sms: true }, digest_mode: 'yes' },
    { ...usual, sms: true },
  ],
  [{ preferences: null }, usual],
  [[], usual],
  ['nothing', usual],
])('the channels in %j', (json, channels) => {
  // Compares the whole record, not the channels alone: the odd `digest_mode: 'yes'` must fall back
  // to false without disturbing `sms: true` beside it.
  expect(readPreferences(json)).toEqual({ ...usualPreferences(), channels })
})

test('a record goes back as it came, with what this app doesn’t know', () => {
  const json = {
    id: 42,
    channels: { in_app: true, push: false, email: true, sms: false, whatsapp: true },
    alert_types: { low_stock: false, gst_due: false },
    categories: { sales_enabled: false },
    reminders: [{ id: 'a', name: 'A' }],
    minimum_severity: 'warning',
    digest_mode: true,
    digest_frequency: 'weekly',
    quiet_hours_start: '22:30',
    created_at: '2026-01-01',
  }
  const written = preferencesJson(readPreferences(json))
  // The number 42 comes back as text, `sales_enabled: false` turns up as `sales: false`, and the
  // unknown `gst_due` survives next to the alerts filled in as true.
  expect(written).toMatchObject({
    id: '42',
    channels: json.channels,
    alert_types: { low_stock: false, gst_due: false, payment_due: true },
    categories: { sales: false, system: true },
    reminders: [
      { id: 'a', name: 'A', description: '', category: 'system', enabled: true, time: '09:00', days: ['daily'] },
    ],
    digest_frequency: 'weekly',
    quiet_hours_start: '22:30',
    quiet_hours_end: null,
  })
  expect(written).not.toHaveProperty('created_at')
  expect(written).not.toHaveProperty('user_id')
  // An empty list is a choice, too: the usual reminders come in only where there is no list.
  expect(readPreferences({ reminders: [] }).reminders).toEqual([])
})
