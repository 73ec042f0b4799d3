/*
 * Puts the live help beside a few other pages, so that a session can be started in one and
 * followed through the rest. Three of the buttons just open their screen; the settings need a
 * second step.
 */
import { callsScreen } from '#features/chat/calls/screens.ts'
import { settingsSheet } from '#features/people/settings/screens.ts'
import { teamScreen } from '#features/people/team/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { liveHelpScreen } from './screens.ts'

/** A session goes on over other pages: here are some. The agent's own is `/standin/agent?phone=…`. */
export default function LiveHelpGallery() {
  const settings = async () => {
    const chosen = await open(settingsSheet)
    // The sheet answers with a function instead of acting itself. It runs after the sheet has
    // closed, and without a choice there is nothing to call.
    await chosen?.()
  }
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 'calc(16px + var(--strip)) 16px 16px' }}>
      <CustomButton label="Get Live Help" testId="open-help" onTap={() => open(liveHelpScreen)} />
      <CustomButton label="Team" testId="open-team" onTap={() => open(teamScreen)} />
      <CustomButton label="Calls" testId="open-calls" onTap={() => open(callsScreen)} />
      <CustomButton label="Settings" testId="open-settings" onTap={settings} />
    </main>
  )
}
