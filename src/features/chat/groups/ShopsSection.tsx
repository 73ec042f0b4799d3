import { observer } from 'mobx-react-lite'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { CheckList } from '#kit/pick/CheckList.tsx'
import { ChosenChips } from '#kit/pick/ChosenChips.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { GroupSection, SectionHead } from './GroupSection.tsx'
import styles from './groups.module.css'
import { groupTexts } from './texts/index.ts'
import type { WorkspaceForm } from './WorkspaceForm.ts'

/** Below so many rows nobody needs to search. */
export const SEARCHED_FROM = 6

export const ShopsSection = observer(function ShopsSection(props: { workspace: WorkspaceForm; disabled: boolean }) {
  const { workspace, disabled } = props
  const t = useTexts(groupTexts)
  const shop = useTexts(shopTexts)
  const common = useTexts(commonTexts)
  const { selected } = useTexts(groupTexts)
  const { shops, selectedShops, shownShops, goneShops, shopQuery } = workspace
  const nameOf = (id: string) => shops.find((one) => one.id === id)?.name ?? shop.unavailableShop
  return (
    <GroupSection testId="group-section-shops">
      <SectionHead title={t.selectedShops}>
        <span className={styles.soft} data-testid="workspace-shop-count">
          {selected(selectedShops.size)}
        </span>
      </SectionHead>
      <LoadView of={workspace.allShops} failed={shop.shopsDidNotLoad}>
        {() => (
          <>
            <ChosenChips
              chosen={[...selectedShops].map((id) => ({ id, name: nameOf(id) }))}
              none={t.nothingSelected}
              remove={common.remove}
              testId="workspace-shop"
              onRemove={disabled ? undefined : workspace.toggleShop}
            />
            {shops.length >= SEARCHED_FROM && (
              <V2SearchField hint={shop.searchShops} testId="workspace-shop-search" onChange={workspace.searchShops} />
            )}
            <CheckList
              testId="workspace-shop-list"
              disabled={disabled}
              onToggle={workspace.toggleShop}
              empty={shownShops.length === 0 && common.noMatches}
              items={[
                ...goneShops.map((id) => {
                  return { id, title: shop.unavailableShop, checked: true, testId: `workspace-shop-unavailable-${id}` }
                }),
                ...shownShops.map(({ id, name }) => {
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
