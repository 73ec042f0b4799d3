/*
 * Draws the header button that opens the photo list of a shop's group. It hands over the highest
 * seq it can find, of the group or of its messages: with lastSeq 120 and a message of 123, the
 * window ends at 123.
 */
import { observer } from 'mobx-react-lite'
import { AppConfig } from '#core/config/AppConfig.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { GalleryIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PhotoManifest.module.css'
import { photoManifestScreen } from './screens.ts'
import { photoListTexts } from './texts/index.ts'

export default observer(function PhotoManifestChatAction({ open: { group, title, messages } }: { open: OpenGroup }) {
  const config = useApp().get(AppConfig)
  const { photoList } = useTexts(photoListTexts)
  // Comes after the hooks, which React needs in the same order at each render.
  if (!config.feature('chat_photo_manifest') || group.kind !== 'shop' || !group.shopId) return null
  // The group itself is as it was when the chat was opened.
  const throughSeq = Math.max(group.lastSeq, ...messages.map(({ seq }) => seq))
  return (
    <Tap
      className={styles.icon}
      aria-label={photoList}
      testId="group-photo-manifest"
      onTap={() => open(photoManifestScreen, { groupId: group.id, title, throughSeq })}
    >
      <GalleryIcon />
    </Tap>
  )
})
