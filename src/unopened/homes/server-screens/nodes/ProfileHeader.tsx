/*
 * Draws the signed-in user's profile: a card with name, role, shop and phone, and if the node asks
 * for it a second card with details. User and shop come from their providers and are read in an
 * observer, so a change there redraws the page. The edit button runs the node's edit_action, while
 * a tap on the tag line opens the picker for it. roleLabel is exported and turns a role's key into
 * words.
 */
import { observer } from 'mobx-react-lite'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CallIcon, NextIcon, PeopleIcon, PersonIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { pickTagLine } from '#unopened/kit/home/pickTagLine.tsx'
import styles from '../headers.module.css'
import { actionIn, useActions } from '../SDUIActionHandler.tsx'
import type { NodeProps } from '../SDUIRenderer.tsx'
import { TagLine } from './GreetingHeader.tsx'
import { isOn } from './propsOf.ts'

const ROLES: ReadonlyMap<string, string> = new Map([
  ['salesman', 'Sales Man'],
  ['manager', 'Manager'],
  ['admin', 'Administrator'],
  ['owner', 'Owner'],
  ['assistant_manager', 'Assistant Manager'],
])

/**
 * A missing or empty role counts as salesman. That key is in ROLES, so the part after ?? is
 * reached only with a real role, which is why role! holds. "OWNER" gives "Owner", and an unlisted
 * "area_head" gives "area head".
 */
export const roleLabel = (role: string | undefined): string =>
  ROLES.get((role || 'salesman').toLowerCase()) ?? role!.replaceAll('_', ' ')

/** Who is signed in, large, with what is known of him. */
export const SDUIProfileHeader = observer(function SDUIProfileHeader({ node }: NodeProps) {
  const app = useApp()
  const actions = useActions()
  const { user } = app.get(AuthProvider)
  // Undefined without a selected shop, and then both cards leave their shop line out.
  const shopName = app.get(ShopSelectionProvider).selectedShop?.name
  // Trimmed so that a name of mere blanks is empty, and the heading says "User" instead of a lone
  // "Mr".
  const name = user && userDisplayName(user).trim()
  // May be undefined when the node has no action to run; the button below then gets an empty
  // handler.
  const edit = actions.tap(actionIn(node.props.edit_action))
  return (
    <div className={shared.stack14} data-testid="profile-header">
      <Card pad={0} radius={18}>
        <div className={styles.banner}>
          <span>
            <PersonIcon width={48} />
          </span>
        </div>
        <div className={styles.person}>
          <h2>{name ? `Mr ${name}` : 'User'}</h2>
          <p>{roleLabel(user?.role)}</p>
          {shopName && <p className={styles.soft}>{shopName}</p>}
          {isOn(node, 'show_phone') && user?.phone && (
            <p className={styles.soft}>
              <CallIcon width={13} /> {user.phone}
            </p>
          )}
          {isOn(node, 'show_edit') && (
            <CustomButton
              label="Edit"
              accent="var(--navy)"
              radius={8}
              haptic="light"
              testId="profile-edit"
              // Without an action it stays a button that does nothing.
              onTap={edit ?? (() => {})}
            />
          )}
        </div>
      </Card>
      {isOn(node, 'show_details') && (
        <Card pad={22} radius={18}>
          <h2 className={styles.detailsTitle}>
            <PeopleIcon width={24} />
            Personal Details
          </h2>
          {user?.email && <Detail label="Email" value={user.email} />}
          <Detail label="Mobile" value={user?.phone || 'Not set'} />
          {shopName && <Detail label="Shop" value={shopName} />}
          {isOn(node, 'show_tagline') && (
            <Tap
              className={styles.chosen}
              haptic="light"
              testId="profile-tag-line"
              onTap={() => pickTagLine(app, { title: 'Choose Tagline' })}
            >
              <b>Tagline</b>
              <TagLine />
              <NextIcon width={18} />
            </Tap>
          )}
        </Card>
      )}
    </div>
  )
})

/**
 * One line of the details card. The caller decides what stands for a missing value: a mobile
 * number reads "Not set", while email and shop drop the whole line.
 */
const Detail = ({ label, value }: { label: string; value: string }) => (
  <p className={styles.detail}>
    <b>{label}</b>
    <span>{value}</span>
  </p>
)
