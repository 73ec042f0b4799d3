/*
 * Hindi in Latin letters for choosing a photo, held to the shape of the English texts by `SameAs`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  whichPhoto: 'In rakmon ki photo kaun-si hai? Use dabaayein.',
  olderPhotos: 'Purani photo',
  noPhotos:
    'Yahan aapki koi photo nahi hai. Dukaan ke bikri wale group mein photo bhejein aur wahin se din band karein.',
} satisfies SameAs<typeof en>
