import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import type { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'

/** What the pages are read for. */
export interface SetupChoices {
  /** ANY unless somebody has said it: "Whisky" stands for all spirits. */
  readonly category: string
  readonly categoryId: string
  /** Label of a range: "750ml (Full)"; '' for all. */
  readonly size: string
  /** The register's column that counts: "opening", "total" or "closing". */
  readonly column: string
}

export const ANY = 'auto'
const FIRST_COLUMN = 'opening'

export const NO_CHOICES: SetupChoices = { category: ANY, categoryId: '', size: '', column: FIRST_COLUMN }

/** How the reader knows it; '' as long as nobody has said it. */
export const kindName = (t: TextsOf<typeof olderTexts>, choices: SetupChoices): string =>
  choices.category === ANY ? '' : isBeer(choices.category) ? t.beer : t.whisky

/** What the books say; '' as long as nobody has said it. */
export const categoryLabel = (choices: SetupChoices): string =>
  choices.category === ANY ? '' : isBeer(choices.category) ? choices.category : 'Whisky'

export const choicesJson = ({ category, categoryId, size, column }: SetupChoices): JsonObject => ({
  selected_category: category,
  category_id: categoryId,
  selected_size: size,
  read_column: column,
})

export const readChoices = (json: JsonFields): SetupChoices => ({
  category: json.anyText('selected_category') || ANY,
  categoryId: json.anyText('category_id') ?? '',
  size: json.anyText('selected_size') ?? '',
  column: json.anyText('read_column') || FIRST_COLUMN,
})
