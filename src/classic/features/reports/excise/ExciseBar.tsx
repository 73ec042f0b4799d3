/*
 * Draws the top bar shared by the excise pages, with the page's own actions first and the menu
 * button after them. The button appears only when a `menu` handler is given.
 */
import type { ReactNode } from 'react'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { MenuIcon } from '#kit/icons.ts'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { PageOfHome } from './screens.ts'
import { excisePageTexts } from './texts/index.ts'

/**
 * `menu` comes from `PageOfHome`; a page that stands alone leaves it out and keeps just the way
 * back.
 */
interface Props extends PageOfHome {
  title: string
  close: () => void
  actions?: ReactNode
  below?: ReactNode
}

/** The bar of a page that stands alone or in the home. */
export const ExciseBar = ({ title, close, menu, actions, below }: Props) => {
  const t = useTexts(excisePageTexts)
  return (
    <CustomAppBar
      title={title}
      onBack={close}
      below={below}
      actions={
        <>
          {actions}
          {menu && <IconButton label={t.menu} icon={<MenuIcon width={24} />} testId="excise-menu" onTap={menu} />}
        </>
      }
    />
  )
}
