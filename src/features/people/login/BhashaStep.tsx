/*
 * Lets the user choose the language in which the login goes on. A tap hands the language to login,
 * and the mark comes back from login.language, so nothing is kept here that could disagree with
 * it. The button at the foot leads to the next step.
 */
import { observer } from 'mobx-react-lite'
import { languages, languageTags, nativeNames } from '#core/config/languages.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import CheckCircle from '~icons/ic/baseline-check-circle'
import { LoginPage, Logo } from './LoginPage.tsx'
import styles from './steps.module.css'
import type { V2LoginState } from './V2LoginState.ts'

export const BhashaStep = observer(function BhashaStep({ login }: { login: V2LoginState }) {
  const t = useTexts(commonTexts)
  // LoginPage gets no login here, so this step has no error line. Each name carries its own lang,
  // so that a screen reader can speak it in that language.
  return (
    <LoginPage foot={<V2Button minHeight={54} label={t.continue} testId="v2-login-aage" onTap={login.bhashaSeAage} />}>
      <Logo />
      <h1 className={styles.title}>{t.chooseLanguage}</h1>
      <div className={shared.stack8}>
        {languages.map((language) => (
          <Tap
            key={language}
            className={styles.language}
            lang={languageTags[language]}
            aria-pressed={language === login.language}
            testId={`v2-bhasha-${language}`}
            // Another one may be tapped while the texts of this one are still on their way.
            onTap={() => void login.pickLanguage(language)}
          >
            {nativeNames[language]}
            {language === login.language && <CheckCircle />}
          </Tap>
        ))}
      </div>
    </LoginPage>
  )
})
