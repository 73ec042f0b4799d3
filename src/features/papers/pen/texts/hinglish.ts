/*
 * Gives the pen's words in Hindi written with Latin letters, checked against the type of the
 * English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The undo text names two actions, a tap and a long press that removes everything, so it must
 * change when either of them does.
 */
export default {
  'pen.draw': 'Photo par likhein',
  'pen.done': 'Ho gaya',
  'pen.undo': 'Wapas (dabaaye rakhein: sab hataayein)',
  'pen.close': 'Band karein',
  'pen.text': 'Likhai',
  'pen.tool.pen': 'Pen',
  'pen.tool.marker': 'Marker',
  'pen.tool.circle': 'Gola',
  'pen.tool.arrow': 'Teer',
  'pen.tool.blur': 'Dhundhla',
  'pen.width': 'Lakeer ki motai',
  'pen.colour': 'Rang',
  'pen.caption': 'Kuchh likhein…',
  'pen.send': 'Bhejein',
  'pen.discard': 'Banaya hua hata dein?',
  'pen.discard_yes': 'Hataayein',
  'pen.discard_no': 'Rehne dein',
  'pen.open_failed': 'Photo nahi khuli. Phir koshish karein.',
  'pen.save_failed': 'Banaya hua save nahi hua. Phir koshish karein.',
} satisfies SameAs<typeof en>
