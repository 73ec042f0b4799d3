/*
 * Lists the texts by area, with a row for each name and a column for each language, so
 * translations can be compared side by side. The languages are loaded while the module itself
 * loads, so the component needs no waiting state.
 */
import { languages, languageTags, nativeNames } from '#core/config/languages.ts'
import { allAreas } from '#l10n/allAreas.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import styles from './Texts.module.css'

/**
 * Promise.all keeps the order of languages, so the cells stand under the right headings and all[0]
 * is the first language.
 */
const all = await Promise.all(languages.map((language) => textsIn(language).load()))

/** A counted text is shown for each count that may choose another form. */
const shown = (text: unknown) =>
  typeof text === 'function'
    ? [...new Set([0, 1, 2, 1200].map((count) => text(...Array(text.length).fill(count))))].join('\n')
    : String(text)

/**
 * The first language decides which rows there are. A name that another language lacks shows as
 * "undefined" in its cell.
 */
export default function Texts() {
  return (
    <main className={styles.texts}>
      {allAreas.map((area) => (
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
              {Object.keys(all[0]!.areas.get(area)!).map((name) => (
                <tr key={name}>
                  <th>{name}</th>
                  {all.map(({ language, areas }) => (
                    <td key={language} lang={languageTags[language]}>
                      {shown(areas.get(area)?.[name])}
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
