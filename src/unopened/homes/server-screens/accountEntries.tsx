/*
 * Turns the server's bottom tabs into entries for an account sheet, where an entry opens its page
 * through serverScreen. A visible tab with children gives way to those of its children that are
 * visible and name a screen. Of the childless tabs only profile and settings come through, and a
 * profile entry is put in front when none was found.
 */
import type { ReactNode } from 'react'
import type { App } from '#core/App.ts'
import { open } from '#kit/stack/open.tsx'
import { serverScreen } from './doors.ts'
import { NodeIcon } from './NodeIcon.tsx'
import type { NavItem } from './ScreenDocument.ts'
import { SDUIProvider } from './SDUIProvider.ts'

interface AccountEntry {
  readonly id: string
  readonly label: string
  readonly icon: ReactNode
  readonly open: () => unknown
}

/** The sheet speaks Hindi in every language. */
const LABELS: ReadonlyMap<string, string> = new Map([
  ['profile', 'प्रोफ़ाइल'],
  ['reports', 'रिपोर्ट'],
  ['staff', 'स्टाफ़'],
  ['settings', 'सेटिंग'],
  ['excise', 'आबकारी'],
  ['export', 'निर्यात'],
  ['inventory', 'स्टॉक'],
  ['cash', 'नक़दी'],
  ['home', 'होम'],
  ['sales', 'बिक्री'],
  ['expenses', 'ख़र्च'],
  ['suppliers', 'सप्लायर'],
  ['shops', 'दुकानें'],
])

const profile: NavItem = { id: 'profile', label: 'Profile', icon: 'person', screen: 'profile', children: [] }

/** The pages that the server's tabs have no place for. */
export function accountEntries(app: App): readonly AccountEntry[] {
  const { bottomNav, isVisible } = app.get(SDUIProvider)
  const found = bottomNav.filter(isVisible).flatMap((item) => {
    if (item.children.length > 0) return item.children.filter((child) => isVisible(child) && child.screen)
    return ['profile', 'settings'].includes(item.id) ? item : []
  })
  const entries = found.some(({ id }) => id === 'profile') ? found : [profile, ...found]
  // The label is looked up in lower case, so "Reports" becomes "रिपोर्ट", while a label that
  // LABELS doesn't hold stays in the server's words.
  return entries.map(({ id, label, icon, screen }) => ({
    id: id || label,
    label: LABELS.get(label.toLowerCase()) ?? label,
    icon: <NodeIcon name={icon} />,
    // An entry without a screen opens the page that bears its id: the built-in profile and a bare
    // "settings" tab both work so.
    open: () => open(serverScreen, { screenId: screen ?? id }),
  }))
}
