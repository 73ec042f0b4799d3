import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'group.unread_1': '1 मैसेज नहीं पढ़ा',
  'group.unread_n': '{n} मैसेज नहीं पढ़े',
  'group.reply': 'जवाब',
  'group.copy': 'कॉपी करें',
  'group.copied': 'कॉपी हो गया',
  'group.not_copied': 'कॉपी नहीं हुआ',
  'group.reply_you': 'आप',
  'group.reply_photo': 'फ़ोटो',
  messagesDidNotLoad: 'मैसेज नहीं खुले।',
  notAMember: 'आप इस ग्रुप में नहीं हैं। मैनेजर से कहिए कि आपको जोड़ें।',
  'tray.review_delivery_pending': 'हमारी टीम यह काग़ज़ जाँचेगी। तब तक कोई पैसा दर्ज नहीं होगा।',
  'tray.purchase_source_review_pending': 'हमारी टीम इस बिल को जाँचेगी। तब तक स्टॉक नहीं बढ़ेगा।',
  'tray.review_delivery_failed': 'काग़ज़ हमारी टीम तक नहीं पहुँचा।',
} satisfies SameAs<typeof en>
