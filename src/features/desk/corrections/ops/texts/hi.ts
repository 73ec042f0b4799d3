import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'काम के सवाल',
  note: '«हल हुआ» सिर्फ़ सवाल बंद करता है। हिसाब की जाँच और दिन बंद करना अलग से होता है।',
  empty: 'अभी कोई सवाल नहीं।',
  retry: 'फिर कोशिश करें',
  statusOpen: 'जवाब बाक़ी',
  statusAnswered: 'जवाब आया',
  statusResolved: 'हल हुआ',
  reply: 'जवाब',
  noReply: 'अभी जवाब नहीं। चैट में जवाब दें।',
  replyHow: '«जवाब» दबाएँ, या चैट में सवाल को दबाकर रखें — जवाब उसी सवाल से जुड़ेगा।',
  replyMissing: 'चैट में ऊपर यह सवाल ढूँढें और दबाकर रखें, फिर जवाब दें।',
  markResolved: 'हल हुआ',
  reasonTitle: 'यह हल क्यों हुआ?',
  reasonHint: 'आपकी वजह (कम से कम 3 अक्षर)',
  cancel: 'रहने दें',
  done: 'सवाल हल हुआ मान लिया गया।',
  questionsDidNotLoad: 'सवाल नहीं आ पाए।',
  notResolved: 'हल नहीं हो पाया। फिर कोशिश करें।',
  ownerOrAdminOnly: 'ये सवाल सिर्फ़ मालिक या एडमिन देख सकते हैं।',
  notTurnedOn: 'इस ग्रुप में काम की जाँच चालू नहीं है।',
  unavailable: 'काम की जाँच अभी उपलब्ध नहीं। बाद में कोशिश करें।',
  noConnection: 'इंटरनेट नहीं है। जाँचकर फिर कोशिश करें।',
} satisfies SameAs<typeof en>
