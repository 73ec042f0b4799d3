/** A record as it stands in logs: `textForm('Draft', { shop: '1', day: undefined })` is "Draft(shop: 1, day: null)". */
export function textForm(name: string, fields: Readonly<Record<string, unknown>>): string {
  const parts = Object.entries(fields).map(([field, value]) => `${field}: ${formOf(value)}`)
  return `${name}(${parts.join(', ')})`
}

function formOf(value: unknown): string {
  if (value === undefined || value === null) return 'null'
  if (Array.isArray(value)) return `[${value.map(formOf).join(', ')}]`
  if (value instanceof Date) return Number.isNaN(value.getTime()) ? 'null' : value.toISOString()
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}
