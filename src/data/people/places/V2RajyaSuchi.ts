import { JsonFields } from '#core/json/JsonFields.ts'

/** A state of India and its districts. */
export interface V2Rajya {
  readonly code: string
  readonly en: string
  readonly hi: string
  readonly zile: readonly string[]
}

export const readRajya = (state: JsonFields): V2Rajya => ({
  code: state.anyText('code') ?? '',
  en: state.anyText('en') ?? '',
  hi: state.anyText('hi') ?? '',
  zile: Object.freeze(listOfTexts(state.value('zile'))),
})

/** Gives the text of the file. */
type Bundle = () => Promise<string>

let loaded: Promise<readonly V2Rajya[]> | undefined

export const V2RajyaSuchi = {
  /** By their English names. Throws when the text is no such list. */
  padho(text: string): readonly V2Rajya[] {
    const rajya = new JsonFields(JSON.parse(text)).list('rajya', readRajya)
    return Object.freeze(rajya.sort((a, b) => (a.en < b.en ? -1 : a.en > b.en ? 1 : 0)))
  },

  /** The app's own list, read once. Rejects when it can't be fetched; the next call tries again. */
  lao(bundle?: Bundle): Promise<readonly V2Rajya[]> {
    if (bundle) return bundle().then(V2RajyaSuchi.padho)
    loaded ??= ownFile().then(V2RajyaSuchi.padho)
    loaded.catch(() => {
      loaded = undefined
    })
    return loaded
  },
}

const ownFile: Bundle = async () => (await import('#assets/data/v2_rajya_zile.json?raw')).default

function listOfTexts(value: unknown): string[] {
  if (value === undefined || value === null) return []
  if (!Array.isArray(value)) throw new TypeError('zile is no list')
  return value.map(String)
}
