/*
 * Offers buttons that open the older set-up and entry screens in their different forms: empty,
 * narrowed to one kind and size, or filled with a waiting sheet. The last needs two calls to the
 * server before anything opens.
 */
import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { dailySale, pendingSales } from '#data/sales/dailySalesCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { SnackbarHelper } from '#kit/stack/SnackbarHelper.ts'
import { useApp } from '#l10n/useApp.ts'
import { dailySalesEntryScreen, salesEntrySetupScreen } from './screens.ts'

/** The sheet that has waited longest: in the demo shops that of Station Road, which is paid in three ways. */
async function correct(app: App) {
  const server = app.get(ApiClient)
  const { data: waiting = [] } = await pendingSales(server)
  // Prefers the first sheet with credit: of credits 0, 0 and 500 the third is taken. Without any
  // credit it is the first in the list.
  const wanted = waiting.find(({ totalCredit }) => totalCredit > 0) ?? waiting[0]
  // The sheet is fetched again by its id before it is opened. With nothing waiting, or no data in
  // the answer, `edited` is undefined and a message appears instead.
  const { data: edited } = wanted ? await dailySale(server, wanted.id) : {}
  if (edited) await open(dailySalesEntryScreen, { edited })
  else SnackbarHelper.showInfo('No sheet waits')
}

export default function SalesByHandGallery() {
  const app = useApp()
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Set-up" testId="gallery-sale-setup" onTap={() => open(salesEntrySetupScreen, {})} />
      <CustomButton label="Enter a sale" testId="gallery-sale" onTap={() => open(dailySalesEntryScreen, {})} />
      <CustomButton
        label="Whisky, 750ml (Full)"
        testId="gallery-sale-whisky"
        onTap={() => open(dailySalesEntryScreen, { kind: 'English', range: '750ml (Full)' })}
      />
      <CustomButton label="Correct a waiting sheet" testId="gallery-sale-edit" onTap={() => correct(app)} />
    </main>
  )
}
