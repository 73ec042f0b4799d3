/*
 * The notification sheet's words in Hindi written with Latin letters. They are checked against the
 * shape of the English ones, so a key added there has to be added here too.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Notifications',
  checkAgain: 'Phir dekhein',
  enable: 'Notifications chaalu karein',
  ready: 'Notifications chaalu hain, is phone par aayenge.',
  denied: 'Notifications ki ijaazat nahi hai. Phone ya browser ki setting mein ijaazat dein, phir dekhein.',
  unsupported: 'Is browser mein abhi notifications nahi aa sakte.',
  permission: 'App khula na ho, tab bhi naye message ka pata chale, iske liye notifications ki ijaazat dein.',
  checking: 'Notifications ki setting dekh rahe hain…',
  retry: 'Is phone par notifications chaalu nahi hue. Internet dekhkar phir koshish karein.',
} satisfies SameAs<typeof en>
