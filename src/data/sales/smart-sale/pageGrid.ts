import { asNumber, asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { PhotoPart } from '#core/photos/photoPlace.ts'

export interface GridCell {
  /** The line of the register. */
  readonly row: number
  /** "brand", "sale" … A cell without one can't be shown anywhere. */
  readonly column: string | undefined
  /** Its picture as Base64, or ''. */
  readonly crop: string
  readonly hasWriting: boolean
  /** In pixels of the photo. */
  readonly box: PhotoPart | undefined
}

/** How the server has sliced the photo of a page. */
export interface PageGrid {
  readonly isOk: boolean
  /** Why it couldn't, or ''. */
  readonly reason: string
  readonly cells: readonly GridCell[]
  /** With the cells that nobody can read. */
  readonly cellCount: number
}

export function readPageGrid(json: JsonObject): PageGrid {
  const cells: readonly unknown[] = Array.isArray(json.cells) ? json.cells : []
  return {
    isOk: json.ok === true,
    reason: asText(json.reason) ?? '',
    cells: cells.filter(isJsonObject).map((cell) => ({
      row: asWhole(cell.row_idx) ?? 0,
      column: asText(cell.col_name) || undefined,
      crop: asText(cell.crop_b64) ?? '',
      hasWriting: cell.has_writing === true,
      box: boxOf(cell.bbox),
    })),
    cellCount: cells.length,
  }
}

function boxOf(bbox: unknown): PhotoPart | undefined {
  const [left, top, right, bottom] = Array.isArray(bbox) ? bbox.map(asNumber) : []
  if (left === undefined || top === undefined || right === undefined || bottom === undefined) return undefined
  return right > left && bottom > top ? { left, top, right, bottom } : undefined
}

/** The lines of a page from the top down, each with its cells by column. Of two in one place the later one counts. */
export function gridLines({
  cells,
}: PageGrid): readonly (readonly [row: number, cells: ReadonlyMap<string, GridCell>])[] {
  const lines = new Map<number, Map<string, GridCell>>()
  for (const cell of cells) {
    if (!cell.column) continue
    const line = lines.get(cell.row) ?? new Map<string, GridCell>()
    lines.set(cell.row, line.set(cell.column, cell))
  }
  return [...lines].sort(([one], [other]) => one - other)
}
