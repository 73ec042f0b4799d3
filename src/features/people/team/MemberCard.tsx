/*
 * Draws a team member as a card to tap, with avatar, name, workplace, masked phone and a tag. The
 * workplace comes from `useShops`, the tag from `MemberTag`, which is exported to be used by
 * itself too.
 */
import { observer } from 'mobx-react-lite'
import { maskedPhone } from '#core/phone/maskedPhone.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { fullNameOf, type UserItem } from '#data/people/team/UserItem.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { V2Chip } from '#kit/controls/Tag.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { characters } from '#kit/names/avatarOf.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './MemberCard.module.css'

export const MemberCard = observer(function MemberCard({ user, onTap }: { user: UserItem; onTap: () => unknown }) {
  const role = roleLabel(useApp().get(Bhasha), user.role)
  // Without a name the role takes its place, and the avatar's letter then comes from the role as
  // well.
  const name = fullNameOf(user) || role
  const shops = useShops(user)
  // A missing phone becomes an empty string; the dot before it is drawn only when there is
  // something to show after it.
  const phone = maskedPhone(user.phone ?? '')
  return (
    <Card look="v2" gap="0 0 10px" pad={12} testId={`v2-team-khol-${user.id}`} onTap={onTap}>
      <Row
        inCard
        lead={<V2ChatAvatar seed={`user:${user.id}`} name={characters(name)[0] ?? '?'} kind="person" size={44} />}
        title={name}
        sub={
          <>
            {shops}
            {phone && ' · '}
            <span className={styles.phone}>{phone}</span>
          </>
        }
        trail={<MemberTag user={user} />}
        testId={`v2-team-${user.id}`}
      />
    </Card>
  )
})

/** His role, or that he has been switched off. */
export function MemberTag({ user }: { user: UserItem }) {
  const role = roleLabel(useApp().get(Bhasha), user.role)
  const { inactive } = useTexts(teamTexts)
  return user.isActive ? <V2Chip tone="good" label={role} /> : <V2Chip tone="bad" label={inactive} />
}

/**
 * The first match wins: a shop name on the member himself, whatever his role, then "all shops" for
 * roles other than salesman and executive, and only then his list of ids.
 */
function useShops({ role, shopName, shopIds }: UserItem): string {
  // The hooks stand above the early returns, because React needs them in the same order on every
  // render.
  const { noShopSelected } = useTexts(shopTexts)
  const { allShops } = useTexts(commonTexts)
  const { dukaanein } = useApp().get(ShopSelectionProvider)
  if (shopName?.trim()) return shopName.trim()
  if (role !== 'salesman' && role !== 'executive') return allShops
  // Ids that `dukaanein` does not know are dropped and not counted: three ids with one unknown
  // give the first name and "+1". When none is left, `noShopSelected` stands in.
  const [first = noShopSelected, ...others] = shopIds.flatMap((id) => dukaanein.get(id) ?? [])
  return others.length ? `${first} +${others.length}` : first
}
