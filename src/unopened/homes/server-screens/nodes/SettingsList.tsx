/*
 * Draws what a settings page is made of: the list, its headings and tiles, the user's card, the
 * logout button and the danger zone. Wording, icons and colours come from the node's props,
 * several of them with a fallback, while the user comes from AuthProvider. Signing out and
 * deleting the account end in the same two places of the app, whether a tile or a button of their
 * own leads there. Any other action of a tile goes to the shared action handler.
 */
import { observer } from 'mobx-react-lite'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { deleteAccountScreen } from '#features/people/account/screens.ts'
import { askToSignOut } from '#features/people/settings/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { DeleteForeverIcon, LogOutIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { NodeIcon } from '../NodeIcon.tsx'
import styles from '../nodes.module.css'
import { useActions } from '../SDUIActionHandler.tsx'
import { type NodeProps, SDUINodes } from '../SDUIRenderer.tsx'
import { textIn } from './propsOf.ts'

export const SDUISettingsList = ({ node }: NodeProps) => (
  <div className={styles.settings}>
    <SDUINodes nodes={node.children} />
  </div>
)

export const SectionHeader = ({ node }: NodeProps) => <h2 className={styles.sectionHead}>{textIn(node, 'title')}</h2>

/** Leaving goes the app's own way, whatever else the server asks of it. */
export function SettingsTile({ node }: NodeProps) {
  const app = useApp()
  const actions = useActions()
  // Only the word `error` counts; the tile takes no other colour from the server.
  const isDanger = textIn(node, 'color') === 'error'
  const { action } = node
  // Stays undefined without an action, so the card gets no handler and the row no chevron.
  const tap =
    action &&
    (() => {
      app.platform.haptics.light()
      // These two types are caught before the handler sees them, so a route or arguments sent
      // along with them have no effect.
      if (action.type === 'logout') return askToSignOut(app)
      return action.type === 'delete_account' ? open(deleteAccountScreen) : actions.handle(action)
    })
  return (
    <Card pad="10px 14px" radius={12} testId={`tile-${node.id}`} onTap={tap}>
      <Row
        inCard
        chevron={action !== undefined}
        danger={isDanger}
        lead={
          <IconBox
            tone={isDanger ? 'var(--error)' : 'var(--navy)'}
            fill={isDanger ? 'var(--bad-fill)' : 'var(--grey-wash)'}
            icon={<NodeIcon name={textIn(node, 'icon') ?? 'settings'} size={20} />}
          />
        }
        title={textIn(node, 'title')}
        sub={textIn(node, 'subtitle')}
      />
    </Card>
  )
}

export const ProfileCard = observer(function ProfileCard() {
  const { user } = useApp().get(AuthProvider)
  const name = user && userDisplayName(user)
  // The spread splits by code point, so an emoji made of a surrogate pair isn't cut in half. It
  // takes the first two characters, not the first of each word: "Asha Rao" gives "AS". Without a
  // user the card shows "U" and "User". A role such as `shop_manager` reads "shop manager", and an
  // empty one becomes "User" because of `||`.
  return (
    <Card pad={16} testId="profile-card">
      <Row
        inCard
        chevron
        lead={<b className={styles.initials}>{[...(name ?? 'U')].slice(0, 2).join('').toUpperCase()}</b>}
        title={name ?? 'User'}
        sub={[
          user?.email,
          <Tag key="role" label={user?.role.replaceAll('_', ' ') || 'User'} ink="#fff" fill="var(--navy)" />,
        ]}
      />
    </Card>
  )
})

export function LogoutButton() {
  const app = useApp()
  return (
    <CustomButton
      kind="outlined"
      danger
      icon={<LogOutIcon />}
      label="Logout"
      testId="logout-button"
      onTap={() => askToSignOut(app)}
    />
  )
}

const NO_WAY_BACK = 'Once you delete your account, there is no going back. Please be certain.'

/**
 * The server may change the wording here but not the way: the node's action isn't read, and the
 * button opens the app's own screen for deletion.
 */
export const DangerZone = ({ node }: NodeProps) => (
  <section className={styles.danger}>
    <h2>{textIn(node, 'title') ?? 'Danger Zone'}</h2>
    <p>{textIn(node, 'message') ?? NO_WAY_BACK}</p>
    <CustomButton
      kind="outlined"
      danger
      icon={<DeleteForeverIcon />}
      label={textIn(node, 'button_label') ?? 'Delete Account'}
      testId="delete-account"
      onTap={() => open(deleteAccountScreen)}
    />
  </section>
)
