/*
 * Draws the button that opens a sheet with the chat's looks, and hands the chosen one to
 * `SaleChatTheme`. The sheet marks the look in use, and shows each look with its name, a line
 * about it and an icon in that look's own strong accent.
 */
import type { FunctionComponent, SVGProps } from 'react'
import type { App } from '#core/App.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { ChatIcon, ChecklistIcon, FocusIcon, GridIcon, PaletteIcon, RouteIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type SaleChatStyle, saleChatPalettes } from '../cards/saleChatPalettes.ts'
import { SaleChatTheme } from '../SaleChatTheme.ts'

/**
 * Keyed by `SaleChatStyle`, so a new look doesn't compile until it has an icon here and words in
 * `chooseStyle`.
 */
const icons: Readonly<Record<SaleChatStyle, FunctionComponent<SVGProps<SVGSVGElement>>>> = {
  familiar: ChatIcon,
  clean: GridIcon,
  dark: FocusIcon,
  paper: ChecklistIcon,
  future: RouteIcon,
}

/** The header's button for the looks of a chat. */
export function SaleChatThemePicker() {
  const app = useApp()
  const { chatAppearance } = useTexts(chatTexts)
  return (
    <Tap
      aria-label={chatAppearance}
      title={chatAppearance}
      testId="sale-chat-theme-picker"
      onTap={() => chooseStyle(app)}
    >
      <PaletteIcon width={24} />
    </Tap>
  )
}

async function chooseStyle(app: App): Promise<void> {
  const theme = app.get(SaleChatTheme)
  // This runs after a tap and not while drawing, where hooks can't be called, so the texts come
  // from the app itself.
  const t = app.get(Bhasha).of(chatTexts)
  // The order of these keys is also the order of the options in the sheet.
  const words: Readonly<Record<SaleChatStyle, readonly [name: string, about: string]>> = {
    familiar: [t.light, t.cleanConversations],
    clean: [t.galleryFirst, t.allPagesAtAGlance],
    dark: [t.focusReview, t.onePageAtATime],
    paper: [t.documentDesk, t.notesAndChecklist],
    future: [t.guidedReview, t.pagesReviewSend],
  }
  const style = await choose<SaleChatStyle>({
    as: 'sheet',
    title: t.chatAppearance,
    selected: theme.style,
    options: (Object.keys(words) as SaleChatStyle[]).map((value) => {
      const Icon = icons[value]
      const [label, sub] = words[value]
      const icon = <Icon key={value} width={22} style={{ color: saleChatPalettes[value].accentStrong }} />
      return { value, label, sub, icon, testId: `sale-chat-theme-${value}` }
    }),
  })
  // Without a choice the look stays as it is.
  if (style) theme.select(style)
}
