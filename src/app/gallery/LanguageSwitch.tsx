/*
 * Offers the configured languages in a select and hands a pick to the app's Bhasha, whose language
 * is also the shown value, so the select keeps no state of its own.
 */
import { observer } from 'mobx-react-lite'
import { isLanguage, languages, nativeNames } from '#core/config/languages.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'

export const LanguageSwitch = observer(function LanguageSwitch() {
  const bhasha = useApp().get(Bhasha)
  return (
    <select
      aria-label="Language"
      value={bhasha.language}
      onChange={({ target }) => isLanguage(target.value) && void bhasha.change(target.value)}
    >
      {languages.map((language) => (
        <option key={language} value={language}>
          {nativeNames[language]}
        </option>
      ))}
    </select>
  )
})
