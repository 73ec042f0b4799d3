import { apiPath } from '#core/server/apiPath.ts'

/** Where a shop's own sale sheet lies, to print and fill in by hand: a PDF. */
export const sheetToPrint = (shopId: string): string =>
  apiPath`/api/sales/smart-sale/shops/${shopId}/parcha-template.pdf`
