import type { ReactNode } from 'react'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { MenuIcon } from '#kit/icons.ts'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { PageOfHome } from './screens.ts'

interface Props extends PageOfHome {
  title: string
  close: () => void
  actions?: ReactNode
  below?: ReactNode
}

/** The bar of a page that stands alone or in the home. */
export const ExciseBar = ({ title, close, menu, actions, below }: Props) => (
  <CustomAppBar
    title={title}
    onBack={() => close()}
    below={below}
    actions={
      <>
        {actions}
        {menu && (
          <IconButton
            label="Menu"
            icon={<MenuIcon width={24} height={24} aria-hidden="true" />}
            testId="excise-menu"
            onTap={menu}
          />
        )}
      </>
    }
  />
)
