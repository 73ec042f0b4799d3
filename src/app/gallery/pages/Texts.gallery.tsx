import { languages, languageTags, nativeNames } from '#core/config/languages.ts'
import en from '#l10n/languages/en.ts'
import hi from '#l10n/languages/hi.ts'
import hinglish from '#l10n/languages/hinglish.ts'
import kn from '#l10n/languages/kn.ts'
import te from '#l10n/languages/te.ts'
import styles from './Texts.module.css'

type Text = string | ((...values: unknown[]) => string)
const all = { en, hi, hinglish, te, kn } as Record<string, Record<string, Record<string, Text>>>
const areas = Object.keys(en).map((file) => file.slice('/src/'.length, -'/texts/en.ts'.length))

/** A counted text is shown for each count that may choose another form. */
const shown = (text: Text | undefined) =>
  typeof text === 'function'
    ? [...new Set([0, 1, 2, 1200].map((count) => text(...Array(text.length).fill(count))))].join('\n')
    : text

export default function Texts() {
  return (
    <main className={styles.texts}>
      {areas.map((area) => (
        <details key={area} name="area">
          <summary>{area}</summary>
          <table>
            <thead>
              <tr>
                <th>Name</th>
                {languages.map((language) => (
                  <th key={language}>{nativeNames[language]}</th>
                ))}
              </tr>
            </thead>
            <tbody>
              {Object.keys(all.en![`/src/${area}/texts/en.ts`]!).map((name) => (
                <tr key={name}>
                  <th>{name}</th>
                  {languages.map((language) => (
                    <td key={language} lang={languageTags[language]}>
                      {shown(all[language]![`/src/${area}/texts/${language}.ts`]?.[name])}
                    </td>
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
        </details>
      ))}
    </main>
  )
}
