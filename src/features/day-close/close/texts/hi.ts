/*
 * Hindi texts for closing a day's sales. `scope`, `warning` and `closed` each say that the money
 * is not closed by it; keep that when rewording.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  scope: 'सिर्फ़ बिक्री के पर्चे और पक्के किए हुए सुधार। नकद, UPI और ख़र्च अलग से बंद होंगे।',
  warning: 'सिर्फ़ बिक्री का यह क़दम पक्का करें। इससे पैसों का हिसाब बंद नहीं होता।',
  closed: 'बिक्री का हिसाब बंद हुआ। पैसों का हिसाब अलग से बंद होता है।',
  pending: 'बिक्री का यह क़दम सेव हो गया। बिक्री का हिसाब बंद करना बाक़ी है।',
  report: 'बिक्री के पर्चों की PDF देखें',
} satisfies SameAs<typeof en>
