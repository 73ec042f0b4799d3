/*
 * Lets the user pick the language of the app from a sheet. The current language comes from Bhasha
 * and decides which row is marked as pressed and gets the check. A tap goes to BhashaProvider,
 * which makes the change, and its answer decides whether an error is shown.
 */
import { observer } from 'mobx-react-lite'
import { type Language, languageTags, nativeNames } from '#core/config/languages.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { BhashaProvider } from '#l10n/BhashaProvider.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './sheets.module.css'
import { settingTexts } from './texts/index.ts'

/**
 * The rows appear in this order. The type doesn't ask for every language, so a new one is offered
 * only once it is added here.
 */
const ORDER: readonly Language[] = ['hi', 'en', 'te', 'kn', 'hinglish']

export default observer(function V2BhashaSheet({ close }: ScreenProps<object>) {
  const app = useApp()
  const current = app.get(Bhasha).language
  const t = useTexts(commonTexts)
  const pick = async (language: Language) => {
    // The sheet closes before the change is awaited, so a slow one doesn't hold it open. A failure
    // therefore has to be told in a snack.
    close()
    if (!(await app.get(BhashaProvider).setLanguage(language))) snack(t.noInternet, { tone: 'error' })
  }
  return (
    <>
      <SheetHead title={t.chooseLanguage} />
      <p className={styles.explained}>{useTexts(settingTexts).languageExplained}</p>
      <div className={shared.stack8}>
        {ORDER.map((language) => (
          <Tap
            key={language}
            className={styles.language}
            lang={languageTags[language]}
            aria-pressed={language === current}
            testId={`v2-bhasha-${language}`}
            onTap={() => pick(language)}
          >
            {nativeNames[language]}
            {language === current && <CheckIcon />}
          </Tap>
        ))}
      </div>
    </>
  )
})
