/*
 * Gives the report page its download and share actions. Both have one generator make the file from
 * the report and stock setting of that moment, then pass it to the platform and tell the outcome
 * in a snack. Each has its own busy flag, so one can run beside the other but not twice at once.
 */
import { useEffect, useState } from 'react'
import { thrownText } from '#core/text/thrownText.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { type SnackOptions, snack, snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import type { PurchaReportProvider } from './PurchaReportProvider.ts'
import { PurchaPdfGenerator } from './print/PurchaPdfGenerator.ts'

const LONGEST_MS = 30_000
const NOTICE = 'purcha-notice'

/**
 * The shared id is how the cleanup below knows a notice as its own and leaves others alone.
 */
const tell = (text: string, options: SnackOptions) => snack(text, { ...options, look: 'older', testId: NOTICE })

/** The sheet as a file: into the downloads, or handed to another app. Both get the same one. */
export function usePrinting(state: PurchaReportProvider) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  const dates = useDates()

  const app = useApp()
  // The initialiser runs once per mount, so renders share one generator.
  const [generator] = useState(() => new PurchaPdfGenerator(app))
  const [downloading, setDownloading] = useState(false)
  const [sharing, setSharing] = useState(false)
  // React calls the cleanup as a bare function, so end must work without its this.
  useEffect(() => generator.end, [generator])
  // These are the values of this render. isStillHere compares them with the live state after an
  // await, when another shop or day may have been chosen.
  const { shopId, date } = state
  // A calendar may lie over the page meanwhile. Once the page is closed, its printing never ends.
  const isStillHere = () => state.shopId === shopId && state.date === date
  // biome-ignore lint/correctness/useExhaustiveDependencies: the notice offers one shop's sheet of one day, and must not stand under another's
  useEffect(
    () => () => {
      if (snacks.shown?.testId === NOTICE) snacks.hide()
    },
    [shopId, date],
  )
  const { configText } = app.get(Bhasha)
  const { share, haptics } = app.platform

  // Only "failed" is told; any other outcome passes in silence.
  const hand = async (file: File, title?: string) => {
    if ((await share.share({ file, ...(title && { title }) })) !== 'failed') return
    tell(configText('report.pdf_share_failed', { error: file.name }), { tone: 'error' })
  }

  const download = async () => {
    const { report, stockManage } = state
    if (!report || downloading) return
    haptics.medium()
    setDownloading(true)
    const key = stockManage ? 'report.pdf_generating' : 'report.pdf_generating_compact'
    // Stands until the outcome replaces it, or for 30 seconds at most.
    tell(configText(key), { ms: LONGEST_MS, icon: <Ring /> })
    try {
      const file = await generator.saveToFile(report, stockManage)
      // Thrown so that a failed save ends in the same notice as a failed drawing.
      if ((await share.download(file)) === 'failed') throw new Error(file.name)
      const action = { label: configText('report.share'), onTap: () => void hand(file) }
      // The file is already saved; if the sheet has changed, only the notice is withheld.
      if (isStillHere())
        tell(configText('report.pdf_saved', { filename: file.name }), { tone: 'success', stays: true, action })
    } catch (error) {
      const text = configText('report.pdf_generate_failed', { error: thrownText(error) })
      if (isStillHere()) tell(text, { tone: 'error' })
    }
    // The catch swallows the error, so this runs after success and failure alike.
    setDownloading(false)
  }

  const shareFile = async () => {
    const { report, stockManage } = state
    if (!report || sharing) return
    haptics.medium()
    setSharing(true)
    try {
      const file = await generator.saveToFile(report, stockManage)
      // A refused share is told by hand itself; the catch is for what throws. A shop without a
      // name gets the common word.
      await hand(file, [t.dailyRegister, report.shopName || common.shop, dates.date(date, 'dd-MM-yyyy')].join(' - '))
    } catch (error) {
      const text = configText('report.pdf_share_failed', { error: thrownText(error) })
      if (isStillHere()) tell(text, { tone: 'error' })
    }
    setSharing(false)
  }

  return { download, downloading, share: shareFile, sharing }
}
