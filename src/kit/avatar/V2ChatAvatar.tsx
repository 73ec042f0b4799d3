import { observer } from 'mobx-react-lite'
import type { CSSProperties, FunctionComponent, SVGProps } from 'react'
import { ownWords } from '#data/people/shops/ownWords.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { useApp } from '#l10n/useApp.ts'
import { BankIcon, BanknotesIcon, BubblesIcon, GroupIcon, LongReceiptIcon, PersonIcon } from '../icons.ts'
import { definePiece } from '../stack/definePiece.tsx'
import { avatarPalette } from './avatarPalette.ts'
import { initialsOf } from './initialsOf.ts'
import { ShopPicture } from './ShopPicture.tsx'
import styles from './V2ChatAvatar.module.css'

export type V2AvatarKind = 'shop' | 'team' | 'bank' | 'cash' | 'accounts' | 'custom' | 'person'

export interface V2ChatAvatarProps {
  /** Decides the colours: "user:", "shop:" or "group:" and an id. */
  seed: string
  name: string
  kind: V2AvatarKind
  size?: number
  /** The address of a picture that lies behind the sign-in. */
  photo?: string | undefined
}

const icons: Record<Exclude<V2AvatarKind, 'shop'>, FunctionComponent<SVGProps<SVGSVGElement>>> = {
  team: BubblesIcon,
  bank: BankIcon,
  cash: BanknotesIcon,
  accounts: LongReceiptIcon,
  custom: GroupIcon,
  person: PersonIcon,
}

const AvatarPhoto = definePiece<{ url: string; size: number }>(() => import(`./AvatarPhoto.tsx`))

/** A person, a shop or a group, the same on every phone. Its name stands beside it, so it isn't read aloud. */
export const V2ChatAvatar = observer(function V2ChatAvatar({ seed, name, kind, size = 40, photo }: V2ChatAvatarProps) {
  const { ink, tint } = avatarPalette(seed)
  const { shops } = useApp().get(ShopSelectionProvider)
  // Seven shops of one firm would all have the same picture.
  const initials = initialsOf(kind === 'person' || kind === 'custom' ? name : ownWords(name, shops))
  const style = { '--size': `${size}px`, '--ink': ink, '--tint': tint } as CSSProperties
  return (
    <span className={styles.avatar} style={style} data-kind={kind} aria-hidden="true">
      {kind === 'shop' ? <Shop initials={initials} /> : <Drawn Icon={icons[kind]} initials={initials} />}
      {photo && <AvatarPhoto url={photo} size={size} />}
    </span>
  )
})

const Shop = ({ initials }: { initials: string }) => (
  <>
    <ShopPicture className={styles.shop} />
    {initials && <span className={styles.band}>{initials}</span>}
  </>
)

const Drawn = ({ Icon, initials }: { Icon: FunctionComponent<SVGProps<SVGSVGElement>>; initials: string }) => (
  <>
    {initials && <span className={styles.initials}>{initials}</span>}
    <Icon className={initials ? styles.mark : styles.alone} />
  </>
)
