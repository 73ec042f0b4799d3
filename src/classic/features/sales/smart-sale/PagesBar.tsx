import { TopBar } from '#kit/layout/TopBar.tsx'

/** The dark bar over photographed pages. */
export const PagesBar = (props: { title: string; subtitle: string; onBack: () => void }) => (
  <TopBar {...props} look="dark" />
)
