/*
 * Draws the top of an older home: the brand, a greeting with a tag line, the shop, a bell and the
 * user's initial. The tag line comes from a provider shared through the app, and observer redraws
 * the header when observable state read here changes. The shop and the initial can be tapped only
 * if the caller hands in their handlers; otherwise they are plain text.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties, ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { BottleIcon, OpenIcon, ShopIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './homeHeader.module.css'
import { TagLineProvider } from './TagLineProvider.ts'
import { TagLineConstants } from './tagLines.ts'

interface Props {
  userName: string
  /** Missing where no single shop is shown. */
  shopName?: string | undefined
  /**
   * Drawn as it is given; null leaves its place empty.
   */
  bell: ReactNode
  /**
   * Without it the letter is mere decoration and is hidden from screen readers, as the greeting
   * already has the name.
   */
  onAvatarTap?: (() => unknown) | undefined
  /** Missing where there is no other shop. */
  onShopTap?: (() => unknown) | undefined
}

/** Who looks at an older home, and at which shop. */
export const HomeScreenHeader = observer(function HomeScreenHeader(props: Props) {
  const { userName, shopName, bell, onAvatarTap, onShopTap } = props
  const { emoji, text, color } = TagLineConstants.infoFor(useApp().get(TagLineProvider).tagLine)
  // Spreading splits by code points, so a first character outside the basic plane isn't cut in
  // half. " ravi" gives "R"; a name that is empty or only spaces gives "U".
  const letter = ([...userName.trim()][0] ?? 'U').toUpperCase()
  // Made once for both forms below, the tappable and the plain one. Neither is drawn when shopName
  // is undefined, even if onShopTap is there.
  const shop = (
    <>
      <ShopIcon width={14} />
      <span>{shopName}</span>
    </>
  )
  return (
    <header className={styles.header}>
      <div className={styles.words}>
        <p className={styles.brand}>
          <span className={styles.mark} aria-hidden="true">
            <BottleIcon width={18} />
          </span>
          Brevanto
        </p>
        <p className={styles.greeting}>
          <span style={{ '--tone': color } as CSSProperties}>{`${emoji} ${text}`}</span>, {userName}
        </p>
        {shopName !== undefined &&
          (onShopTap ? (
            <Tap className={styles.shop} data-reach testId="home-shop" onTap={onShopTap}>
              {shop}
              <OpenIcon width={14} />
            </Tap>
          ) : (
            <p className={styles.shop} data-testid="home-shop">
              {shop}
            </p>
          ))}
      </div>
      {bell}
      {onAvatarTap ? (
        <Tap className={styles.avatar} data-reach aria-label="Settings" testId="home-avatar" onTap={onAvatarTap}>
          {letter}
        </Tap>
      ) : (
        <span className={styles.avatar} aria-hidden="true">
          {letter}
        </span>
      )}
    </header>
  )
})
