import type { Bhasha } from '#l10n/Bhasha.ts'
import { saleFinanceTexts } from '../payment/texts/index.ts'
import { saleCloseTexts } from './texts/index.ts'

/** The same names say other things of a sale than of its money. */
export function closeWords(bhasha: Bhasha, isFinance: boolean): (name: string) => string {
  const own: Readonly<Record<string, string>> = isFinance ? financeWords(bhasha) : saleWords(bhasha)
  return (name) => own[name] ?? bhasha.configText(`correction.${name}`)
}

function saleWords(bhasha: Bhasha) {
  const { whichDay, howManyPages, scope, warning, closed, pending, report } = bhasha.of(saleCloseTexts)
  return {
    // `correction.scope` and `correction.ready` speak of a reply to the desk.
    scope: whichDay,
    ready: howManyPages,
    close_close: bhasha.configText('correction.close_title'),
    close_scope: scope,
    close_warning: warning,
    close_closed: closed,
    close_pending: pending,
    close_report: report,
  }
}

function financeWords(bhasha: Bhasha) {
  const { closeTitle, closeReport, closeClosed, closeFinanceReport } = bhasha.of(saleFinanceTexts)
  return {
    close_title: closeTitle,
    close_report: closeReport,
    close_closed: closeClosed,
    close_finance_report: closeFinanceReport,
  }
}
