import type { Context, Hono } from 'hono'
import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'

export type Cell = string | number

const XLSX = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** Reports that were made, each at an address that only its own firm may read. */
export class ExportedFiles {
  private readonly files = new Map<string, { readonly tenantId: string; readonly file: Blob }>()
  private readonly path: string

  /** `asking` refuses whoever may not make such reports either. */
  constructor(api: Hono, path: string, asking: (c: Context) => Person) {
    this.path = path
    api.get(`${path}/:id`, (c) => {
      const { tenantId } = asking(c)
      const found = this.files.get(c.req.param('id'))
      if (found?.tenantId !== tenantId) return refuse(404, 'No such report')
      return new Response(found.file, { headers: { 'Content-Type': found.file.type } })
    })
  }

  /** Answers its address. */
  add(tenantId: string, file: Blob): string {
    const id = crypto.randomUUID()
    this.files.set(id, { tenantId, file })
    return `${this.path}/${id}`
  }
}

export async function tableFile(format: 'csv' | 'excel', rows: readonly (readonly Cell[])[]): Promise<Blob> {
  if (format === 'csv') return new Blob([csvOf(rows)], { type: 'text/csv' })
  const { default: write } = await import('write-excel-file/universal')
  const file = await write(rows.map((row) => row.map((value) => ({ value })))).toBlob()
  return new Blob([file], { type: XLSX })
}

/** Without its first sign a spreadsheet reads Hindi as rubbish. */
const csvOf = (rows: readonly (readonly Cell[])[]) =>
  `\ufeff${rows.map((row) => row.map((cell) => `"${cellText(cell).replaceAll('"', '""')}"`).join(',')).join('\r\n')}`

/** A heading that somebody has called "=1+1" is no formula. */
const cellText = (cell: Cell) => (typeof cell === 'string' && /^[=+\-@\t\r]/.test(cell) ? `'${cell}` : String(cell))
