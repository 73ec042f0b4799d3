import { observer } from 'mobx-react-lite'
import { AppConfig } from '#core/config/AppConfig.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { GalleryIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PhotoManifest.module.css'
import { photoManifestScreen } from './screens.ts'
import { photoListTexts } from './texts/index.ts'

export default observer(function PhotoManifestChatAction({ group, title }: { group: ChatGroup; title: string }) {
  const config = useApp().get(AppConfig)
  const { photoList } = useTexts(photoListTexts)
  if (!config.feature('chat_photo_manifest') || group.kind !== 'shop' || !group.shopId) return null
  return (
    <Tap
      className={styles.icon}
      aria-label={photoList}
      testId="group-photo-manifest"
      onTap={() => open(photoManifestScreen, { groupId: group.id, title, throughSeq: group.lastSeq })}
    >
      <GalleryIcon aria-hidden="true" />
    </Tap>
  )
})
