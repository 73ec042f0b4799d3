/*
 * Shows the attachments of a chat message as photo thumbnails or file chips. Both build the
 * address with fullUrl from the platform's default server. A chip hands that address straight to
 * the platform's links, while a thumbnail opens the photo viewer, whose one action passes the
 * photo on to another app or window.
 */
import type { App } from '#core/App.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { fullUrl, type SupportAttachment } from '#data/people/support/SupportAttachment.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BrokenPictureIcon, DocumentIcon, OpenOutsideIcon } from '#kit/icons.ts'
import { SkeletonLoader } from '#kit/layout/Skeleton.tsx'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { openPhotos } from '#kit/photos/openPhotos.ts'
import { sharePhoto } from '#kit/photos/sharePhoto.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { supportTexts } from '../texts/index.ts'
import styles from './attachments.module.css'

/**
 * Width and height of a thumbnail. The picture is asked for at twice this, 360, so it has two
 * pixels for each unit of its box on a dense screen.
 */
const SIDE = 180

/** What was sent with a message: photos to look at, and files that other apps open. */
export function SupportAttachmentList({ attachments }: { attachments: readonly SupportAttachment[] }) {
  // A message with text alone gets no empty list element, which could still take up space in the
  // bubble.
  if (attachments.length === 0) return null
  return (
    <div className={styles.list}>
      {attachments.map((attachment, at) => {
        // The name has a capital because JSX takes a lower-case tag for an HTML element. The key
        // joins position and address, so one file sent twice gives "0 …" and "1 …" and not a
        // duplicate.
        const Item = attachment.isImage ? SupportImageThumbnail : SupportAttachmentChip
        // biome-ignore lint/suspicious/noArrayIndexKey: the same file may come twice
        return <Item key={`${at} ${attachment.url}`} attachment={attachment} />
      })}
    </div>
  )
}

interface Props {
  attachment: SupportAttachment
}

function SupportImageThumbnail({ attachment }: Props) {
  const app = useApp()
  const url = fullUrl(app.platform.defaultServerUrl, attachment)
  const broken = (
    <span className={styles.broken}>
      <BrokenPictureIcon width={40} />
    </span>
  )
  return (
    <Tap
      className={styles.photo}
      aria-label={attachment.name}
      testId="support-photo"
      onTap={() => show(app, attachment)}
    >
      <AuthNetworkImage
        url={url}
        width={SIDE}
        height={SIDE}
        fit="cover"
        decodeWidth={2 * SIDE}
        placeholder={<SkeletonLoader width={SIDE} height={SIDE} radius={12} />}
        error={broken}
      />
    </Tap>
  )
}

function SupportAttachmentChip({ attachment }: Props) {
  const { links, defaultServerUrl } = useApp().platform
  return (
    <Tap
      className={styles.chip}
      testId="support-file"
      onTap={() => void links.open(fullUrl(defaultServerUrl, attachment))}
    >
      <DocumentIcon width={20} />
      <span data-lines="1">{attachment.name}</span>
      <OpenOutsideIcon width={16} />
    </Tap>
  )
}

function show(app: App, attachment: SupportAttachment) {
  // This runs on a tap and not during a render, where hooks can't be called. So the texts come
  // from Bhasha through the app that the thumbnail passed in.
  const t = app.get(Bhasha).of(supportTexts)
  const { name, mime } = attachment
  const { links, defaultServerUrl, clock } = app.platform
  const url = fullUrl(defaultServerUrl, attachment)
  // Whether the address is private is asked when the action is tapped. A private one goes to
  // sharePhoto with its name and type, and any other is opened as a link.
  const openOutside = () => {
    // Another window has no sign-in, and would show an error in its place.
    if (!app.get(ReviewPhotoLoader).isPrivate(url)) return void links.open(url)
    return sharePhoto(app, { mediaId: '', name, mime, kind: 'image', url }, clock.now())
  }
  return openPhotos({
    photos: [url],
    title: name,
    maxZoom: 3,
    zoomFrom: 'cover',
    actions: [
      {
        label: t.openOutside,
        icon: <OpenOutsideIcon width={24} />,
        testId: 'support-open',
        onTap: openOutside,
      },
    ],
  })
}
