/*
 * Draws one line for each shop of the form and writes a pick straight back into it: an executive
 * may hold several shops, a salesman one, and any other role gets only a note. The component keeps
 * no state of its own. As a MobX observer it draws again when observable values it has read from
 * the form change.
 */
import { observer } from 'mobx-react-lite'
import { placeOf } from '#data/people/shops/placeOf.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import type { MemberForm } from '#data/people/team/MemberForm.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { PickGroup } from '#kit/controls/PickGroup.tsx'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { BvNote } from '#kit/layout/FormText.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './MemberShops.module.css'

interface Props {
  form: MemberForm
  disabled: boolean
  /** Before the shop's id: of the one shop, and of several. */
  testIds: { readonly one: string; readonly many: string }
}

/** Where somebody works, as far as his role leaves a choice. */
export const MemberShops = observer(function MemberShops({ form, disabled, testIds }: Props) {
  const { whichShop, whichShops, noShopsYet } = useTexts(shopTexts)
  const { worksEverywhere } = useTexts(teamTexts)
  const many = form.role === 'executive'
  // This return has to stay below the hooks: React needs the same ones in the same order on each
  // drawing, and the role may change between two.
  if (!many && form.role !== 'salesman') return <BvNote kind="soft" text={worksEverywhere} />
  return (
    <PickGroup label={many ? whichShops : whichShop}>
      {form.shops.length === 0 && <p className={styles.empty}>{noShopsYet}</p>}
      {form.shops.map(({ id, name }) => (
        <PickLine
          key={id}
          group="shop"
          many={many}
          title={name}
          sub={placeOf(id, form.shops)}
          isPicked={many ? form.shopIds.has(id) : form.shopId === id}
          disabled={disabled}
          testId={(many ? testIds.many : testIds.one) + id}
          onPick={() => (many ? form.toggleShop(id) : form.setShop(id))}
        />
      ))}
    </PickGroup>
  )
})
