import type { DukaanGalti } from '#data/people/account/registrationRecords.ts'
import type { shopTexts } from '#data/people/shops/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'

/** What is wrong with the shops of a new account, at the field that it is about. */
export const shopListText = (t: TextsOf<typeof shopTexts>, galti: DukaanGalti): string =>
  ({
    gintiGalat: t.numberFromOneToTwenty,
    bahut: t.upToTwentyShops,
    khaali: t.enterThisShopsName,
    chhota: t.atLeastTwoLetters,
    lamba: t.upToSixtyLetters,
    dohra: t.nameIsTaken,
  })[galti]
