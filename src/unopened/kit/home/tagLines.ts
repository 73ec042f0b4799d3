/*
 * Holds the greetings on offer with their looks and finds the one that belongs to a stored line.
 * Stored text goes through nativeTagLine first, so 'Jai Mata Di' finds the entry 'जय माता दी'.
 * There is no id: the text itself is the key.
 */
import { nativeTagLine } from './nativeTagLine.ts'

/** A greeting that somebody can choose for himself. */
export interface TagLineInfo {
  /**
   * Shown, stored and compared as it stands, so it must differ from that of the other options.
   * Whoever has stored a text that is changed here later gets the first entry instead.
   */
  readonly text: string
  readonly emoji: string
  readonly color: string
  /** Of the chip in his profile. */
  readonly backgroundColor: string
}

const line = (text: string, emoji: string, color: string, backgroundColor: string): TagLineInfo => ({
  text,
  emoji,
  color,
  backgroundColor,
})

/**
 * The order is that of the sheet, and the place ends the testId, so an entry put in between shifts
 * tagline-N for those after it. The first one is also the fallback of infoFor. What nativeTagLine
 * returns for a Latin greeting has to match a text here letter by letter.
 */
const options: readonly TagLineInfo[] = [
  line('ॐ नमः शिवाय', '🕉️', '#e65100', '#fff3e0'),
  line('जय श्री राम', '🏹', '#e53935', '#ffebee'),
  line('जय माता दी', '🔱', '#c62828', '#ffcdd2'),
  line('हर हर महादेव', '🔱', '#1565c0', '#e3f2fd'),
  line('राधे राधे', '🦚', '#1b5e20', '#e8f5e9'),
  line('जय श्री कृष्णा', '🪈', '#0d47a1', '#e8eaf6'),
  line('जय बजरंग बली', '🙏', '#ff6f00', '#fff8e1'),
  line('जय गणेश देवा', '🐘', '#ad1457', '#fce4ec'),
  line('ॐ जय जगदीश हरे', '🙏', '#e65100', '#fbe9e7'),
  line('हरे कृष्णा हरे रामा', '🪷', '#6a1b9a', '#f3e5f5'),
  line('ਵਾਹਿਗੁਰੂ ਜੀ ਕਾ ਖ਼ਾਲਸਾ', '☬', '#ff8f00', '#fff8e1'),
  line('ਸਤਿ ਸ਼੍ਰੀ ਅਕਾਲ', '☬', '#ef6c00', '#fff3e0'),
  line('जय जिनेन्द्र', '🪷', '#00695c', '#e0f2f1'),
  line('मिच्छामि दुक्कडम', '🙏', '#00838f', '#e0f7fa'),
  line('नमो बुद्धाय', '☸️', '#f9a825', '#fffde7'),
  line('बुद्धं शरणं गच्छामि', '🪷', '#ff8f00', '#fff8e1'),
  line('God is Great', '✝️', '#5c6bc0', '#e8eaf6'),
  line('Praise the Lord', '✝️', '#3949ab', '#e8eaf6'),
  line('بِسْمِ ٱللَّٰهِ', '☪️', '#2e7d32', '#e8f5e9'),
  line('ماشاءاللہ', '☪️', '#1b5e20', '#e8f5e9'),
  line('Blessed & Grateful', '✨', '#6a1b9a', '#f3e5f5'),
  line('Work Hard, Stay Humble', '💪', '#37474f', '#eceff1'),
  line('Live and Let Live', '🌿', '#2e7d32', '#e8f5e9'),
  line('Hustle with Heart', '🔥', '#d84315', '#fbe9e7'),
  line('Stay Positive', '☀️', '#f57f17', '#fffde7'),
]

export const TagLineConstants = {
  options,

  /** Of what is stored, also by an older version. The first one for whatever nobody knows. */
  infoFor(stored: string | undefined): TagLineInfo {
    // undefined and '' skip the conversion, match no option and so end at the first one.
    const text = stored && nativeTagLine(stored)
    return options.find((option) => option.text === text) ?? options[0]!
  },
}
