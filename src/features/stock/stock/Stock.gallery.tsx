/*
 * Draws the stock rows and the notices for a shop without stock from made-up data, so that their
 * states can be seen side by side without a server.
 */
import { JsonFields } from '#core/json/JsonFields.ts'
import { joinJobs } from '#data/stock/register/DaudHaalat.ts'
import { readStock } from '#data/stock/stock/Stock.ts'
import { useApp } from '#l10n/useApp.ts'
import { StockRow } from './StockRows.tsx'
import { StockSetup } from './StockSetup.tsx'

/**
 * Covers a size with a bracket, a quantity under its minimum level, and one below zero, which the
 * row marks as none.
 */
const rows = [
  { display_name: 'Mayurgarh Gold Reserve Premium Whisky', size: '750 ml (Pet)', quantity: 1240 },
  { display_name: 'Old Fort', size: '90 ml', quantity: 5, minimum_level: 12 },
  { display_name: 'Juniper Lane', size: '180ml', quantity: -2 },
].map((row) => readStock(new JsonFields(row)))

const job = (vargh: string, dikhOffset: number, panne: number) => ({
  jobId: `job ${dikhOffset}`,
  vargh,
  dikhOffset,
  panne,
})

/** Goods, and what a shop without any is told: also while pages of its register wait, and some couldn't be read. */
export default function StockGallery() {
  // 90,000,000 ms are 25 hours, so the run is more than a day old when StockSetup asks needsTeam.
  const yesterday = new Date(useApp().platform.clock.now().getTime() - 90_000_000)
  // The offsets run on across both sets: non_beer starts at 5, so its job at 10 is told as page 6.
  const sent = [job('beer', 0, 5), job('non_beer', 5, 5), job('non_beer', 10, 1), job('beer', 11, 1)]
  const joined = joinJobs(undefined, sent, { shopId: '', stockColumn: '', now: yesterday })
  const run = { ...joined, jobs: joined.jobs.map((one, at) => ({ ...one, gira: at < 3 })) }
  return (
    <div data-look="v2">
      {rows.map((row, at) => (
        <StockRow key={row.name} row={row} mrp={at === 0 ? 12_345.5 : undefined} />
      ))}
      {(['anjaan', 'nahiBheja', 'lagGaya'] as const).map((jaanch) => (
        <StockSetup key={jaanch} setup={{ jaanch }} onCheck={() => {}} onRegister={() => {}} />
      ))}
      <StockSetup setup={{ jaanch: 'parkhiKePaas', run }} onCheck={() => {}} onRegister={() => {}} />
    </div>
  )
}
