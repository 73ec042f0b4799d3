/*
 * Hindi texts of a support session in Latin letters; `name` gets its type through `satisfies`, so
 * the function needs no annotation.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notSupported: 'Is phone se screen nahi dikhti — support se yahan likhkar baat kar sakte hain',
  agent: 'Support',
  joined: (name) => `Ab ${name} se baat kar sakte hain`,
  left: 'Support chala gaya',
  wentBack: 'Support ne pichhla page khola',
  asksForControl: 'Support aapki screen par dikhaakar bataana chaahta hai',
  ended: 'Baatcheet khatam hui',
} satisfies SameAs<typeof en>
