/*
 * Lets the user tick the shops that a group's workspace covers. The workspace form holds the
 * loaded list, the search and the ticks; this section keeps no state and sends each tap back to
 * the form, which makes it render again. Chips and rows share one toggle, so a shop can be taken
 * out from either place.
 */
import { observer } from 'mobx-react-lite'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { GroupSection, SectionHead } from './GroupSection.tsx'
import { SomeOfMany } from './SomeOfMany.tsx'
import { groupTexts } from './texts/index.ts'
import type { WorkspaceForm } from './WorkspaceForm.ts'

export const ShopsSection = observer(function ShopsSection(props: { workspace: WorkspaceForm; disabled: boolean }) {
  const { workspace, disabled } = props
  const t = useTexts(groupTexts)
  const shop = useTexts(shopTexts)
  const common = useTexts(commonTexts)
  const { selected } = useTexts(groupTexts)
  // The search field depends on the count of all shops, not of those found: with 8 shops and 2
  // matches it stays, since 8 is not below 6.
  const { shops, selectedShops, shownShops, goneShops, shopQuery } = workspace
  // A chosen id may be missing from the loaded list, and its chip still needs a label.
  const nameOf = (id: string) => shops.find((one) => one.id === id)?.name ?? shop.unavailableShop
  return (
    <GroupSection testId="group-section-shops">
      <SectionHead title={t.selectedShops}>
        <span className={shared.soft14} data-testid="workspace-shop-count">
          {selected(selectedShops.size)}
        </span>
      </SectionHead>
      <LoadView of={workspace.allShops} failed={shop.shopsDidNotLoad}>
        {() => (
          <>
            <SomeOfMany
              chosen={[...selectedShops].map((id) => ({ id, name: nameOf(id) }))}
              count={shops.length}
              searchHint={shop.searchShops}
              onSearch={workspace.searchShops}
              testId="workspace-shop"
              disabled={disabled}
              onToggle={workspace.toggleShop}
              empty={shownShops.length === 0 && common.noMatches}
              items={[
                ...goneShops.map((id) => {
                  // Listed first, whatever the search is, and ticked because these ids come from
                  // the selection. The form stays invalid until each of them is unticked.
                  return { id, title: shop.unavailableShop, checked: true, testId: `workspace-shop-unavailable-${id}` }
                }),
                ...shownShops.map(({ id, name }) => {
                  // Ticks are looked up by id, so they outlast a search that hides the row.
                  return { id, title: name, checked: selectedShops.has(id), testId: `workspace-shop-${id}` }
                }),
              ]}
            />
            {shopQuery && shownShops.length > 0 && (
              <Button
                kind="text"
                look="v2"
                label={t.selectAllShown}
                testId="workspace-shop-select-shown"
                onTap={disabled ? undefined : workspace.selectShown}
              />
            )}
          </>
        )}
      </LoadView>
    </GroupSection>
  )
})
