/*
 * Draws a message's files in two runs, first the attachments, then the paths on this phone. In
 * each run a photo gets a picture and other files get a card or a plain name. The stamp is laid
 * over the last piece of a run, except that an attachment which is no photo doesn't carry it.
 */
import type { ReactNode } from 'react'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import { DocumentIcon } from '#kit/icons.ts'
import { V2BubblePhoto } from '../cards/V2BubblePhoto.tsx'
import { V2FileCard } from '../cards/V2FileCard.tsx'
import styles from './BubbleAttachments.module.css'
import type { V2BubbleProps } from './BubbleProps.ts'
import { LocalPhoto } from './LocalPhoto.tsx'

/** The files of a message: those on the server, then those that still lie on this phone. */
export function BubbleAttachments(props: V2BubbleProps & { stamp: ReactNode }) {
  const { message, stamp, onPhotoTap, onOpenFile } = props
  const { attachments, localMediaPaths } = message
  // Taps are reported by the place among photos alone. With a PDF followed by two photos, the last
  // photo is at 2 among the attachments but at 1 here. The filter keeps the same objects, so
  // `indexOf` finds them.
  const photos = attachments.filter(({ kind }) => kind === 'image')
  return (
    <>
      {attachments.map((attachment, at) => {
        // An attachment with an empty `mediaId` is told apart by its address.
        const key = attachment.mediaId || attachment.url
        if (attachment.kind !== 'image') {
          return (
            <div key={key} className={styles.file} data-testid={`v2-bubble-file-${key}`}>
              <V2FileCard
                compact
                attachment={attachment}
                {...(onOpenFile && { onOpen: () => onOpenFile(attachment) })}
              />
            </div>
          )
        }
        // Stays undefined when nobody listens, so that the photo gets no handler at all.
        const open = onPhotoTap && (() => onPhotoTap(message, photos.indexOf(attachment)))
        return (
          <div key={key} className={styles.photo}>
            <V2BubblePhoto attachment={attachment} onTap={open} />
            {stamp && at === attachments.length - 1 && (
              <span className={styles.stamp} data-testid={`v2-photo-time-${message.id}`}>
                {stamp}
              </span>
            )}
          </div>
        )
      })}
      {localMediaPaths.map((path, at) => (
        <div key={path} className={styles.photo}>
          {chatIsPdfPath(path) ? (
            <p className={styles.paper}>
              <DocumentIcon width={26} />
              {path.slice(path.lastIndexOf('/') + 1)}
            </p>
          ) : (
            <LocalPhoto path={path} />
          )}
          {stamp && at === localMediaPaths.length - 1 && <span className={styles.stamp}>{stamp}</span>}
        </div>
      ))}
    </>
  )
}
