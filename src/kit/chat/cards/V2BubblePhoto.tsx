import { bubblePhotoSize } from '#data/chat/chat/album.ts'
import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BrokenPictureIcon } from '#kit/icons.ts'
import { ReviewPhoto } from '#kit/photos/AuthNetworkImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './V2BubblePhoto.module.css'

interface Props {
  attachment: ChatAttachment
  onTap?: (() => void) | undefined
  /** It fills its place instead. */
  cover?: boolean
  testId?: string
}

/** A photo of a message. Its room is there before it has loaded. */
export function V2BubblePhoto({ attachment, onTap, cover, testId }: Props) {
  const photoWord = useApp().get(Bhasha).configText('group.reply_photo')
  const { mediaId, url, thumbUrl } = attachment
  const { width, height } = bubblePhotoSize(attachment)
  const id = testId ?? `v2-bubble-photo-${mediaId || url}`
  const photo = (
    <ReviewPhoto
      url={thumbUrl || url}
      fit={cover ? 'cover' : 'contain'}
      decodeWidth={Math.ceil(width * devicePixelRatio)}
      // No button inside a button: the viewer, which a tap opens, offers another try.
      {...(onTap ? { error: <BrokenPictureIcon width={34} /> } : { alt: photoWord, testId: id })}
    />
  )
  const style = cover ? undefined : { width, aspectRatio: `${width} / ${height}` }
  return onTap ? (
    <Tap className={styles.photo} style={style} aria-label={photoWord} testId={id} onTap={onTap}>
      {photo}
    </Tap>
  ) : (
    <div className={styles.photo} style={style}>
      {photo}
    </div>
  )
}
