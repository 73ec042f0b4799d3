/*
 * The Hindi words for the desk's questions, checked against the English ones at compile time, so a
 * key that en.ts gains has to be added here too.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * Some texts quote a button: note repeats markResolved and replyHow repeats reply, both in «».
 * Change a label and its quotation together, or the hint names a button that isn't there.
 */
export default {
  title: 'हमारी टीम के सवाल',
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
  reasonTitle: 'यह सवाल कैसे हल हुआ?',
  reasonHint: 'आपकी वजह (कम से कम 3 अक्षर)',
  cancel: 'रहने दें',
  done: 'सवाल हल हुआ और बंद हो गया।',
  questionsDidNotLoad: 'सवाल नहीं खुले।',
  notResolved: 'सवाल अभी बंद नहीं हुआ। फिर कोशिश करें।',
  ownerOrAdminOnly: 'ये सवाल सिर्फ़ मालिक या एडमिन देख सकते हैं।',
  notTurnedOn: 'इस ग्रुप में हमारी टीम सवाल नहीं पूछती।',
  unavailable: 'सवाल अभी नहीं खुल रहे। बाद में कोशिश करें।',
  noConnection: 'इंटरनेट नहीं है। जाँचकर फिर कोशिश करें।',
} satisfies SameAs<typeof en>
