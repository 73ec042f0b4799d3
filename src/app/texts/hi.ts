/*
 * Hindi wording under the keys of `en.ts`, whose type is all that is imported.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `phoneIsFull` asks for some room to be freed, without the old videos that the English text
 * names.
 */
export default {
  tagline: 'दुकान का पूरा हिसाब, आपके फ़ोन पर',
  storageBlocked: 'Brevanto इस फ़ोन पर कुछ सेव नहीं कर पा रहा',
  storageBlockedHint: 'ब्राउज़र की सेटिंग में इस पेज के लिए साइट डेटा की इजाज़त दें, फिर दोबारा कोशिश करें।',
  insecureAddress: 'Brevanto सिर्फ़ सुरक्षित पते पर चलता है। https:// से शुरू होने वाला पता खोलें।',
  browserTooOld: 'यह ब्राउज़र Brevanto के लिए बहुत पुराना है। इसे अपडेट करें, फिर ऐप दोबारा खोलें।',
  phoneIsFull: 'फ़ोन भर गया है। थोड़ी जगह ख़ाली करें, नहीं तो अगली बार ऐप खोलने पर शायद फिर से लॉगिन करना पड़े।',
  broken: 'Brevanto रुक गया। इसे दोबारा खोलें।',
} satisfies SameAs<typeof en>
