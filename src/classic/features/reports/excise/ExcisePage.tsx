import type { ComponentProps } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { MenuIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PageOfHome } from './screens.ts'
import { excisePageTexts } from './texts/index.ts'

/** A page that stands alone or in the home, whose menu its bar then has. */
export function ExcisePage({ menu, actions, ...page }: ComponentProps<typeof Page> & PageOfHome) {
  const t = useTexts(excisePageTexts)
  const buttons = (
    <>
      {actions}
      {menu && <IconButton label={t.menu} icon={<MenuIcon width={24} />} testId="excise-menu" onTap={menu} />}
    </>
  )
  return <Page {...page} actions={buttons} />
}
