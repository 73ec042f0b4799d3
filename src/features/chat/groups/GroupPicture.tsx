/*
 * Draws a group's picture and, where the loaded details allow a change, makes it a button. A tap
 * opens a sheet of choices, the chosen one runs through GroupPictureState, and its result is told
 * in a snack. While that work runs, the tap does nothing and a ring stands in place of the camera.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { avatarOfGroup } from '#kit/avatar/avatarOfGroup.ts'
import { initialsOf } from '#kit/avatar/initialsOf.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CameraIcon, DeleteIcon, GalleryIcon } from '#kit/icons.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { GroupDetailsState } from './GroupDetailsState.ts'
import styles from './GroupPicture.module.css'
import { GroupPictureState, type PictureResult } from './GroupPictureState.ts'
import { groupTexts } from './texts/index.ts'

const PICTURE_SIDE = 1024
/** A notice that offers another try waits for an answer. */
const UNTIL_ANSWERED_MS = 60_000

/** The group's picture, with the ways to change it for those who may. */
export const GroupPicture = observer(function GroupPicture({ details }: { details: GroupDetailsState }) {
  const app = useApp()
  const t = useTexts(groupTexts)
  const { retry } = useTexts(commonTexts)
  // Made once for each mount, so it keeps the details it was first given.
  const [picture] = useState(() => new GroupPictureState(app, details))
  const { busy } = picture.work
  useBusy(busy)
  const { group, info, title } = details
  // Once the details are there, no picture in them means none at all. Falling back to the group's
  // own address then would still show a picture that has been removed.
  const avatarUrl = info ? (info.avatar?.url ?? '') : group.avatarUrl
  const avatar = <V2ChatAvatar {...avatarOfGroup({ ...group, avatarUrl })} name={title} size={96} />
  // Whether the user may change it can turn out only after a load, so all hooks have to stand
  // above this return.
  if (!info?.canChangeAvatar) return avatar

  const tell = (result: PictureResult | undefined, again: () => unknown) => {
    // Without a result there is nothing to tell, neither success nor error.
    if (!result) return
    const { text, isDone, mayRetry } = result
    snack(text, {
      tone: isDone ? 'success' : 'error',
      ...(mayRetry && { action: { label: retry, onTap: again }, ms: UNTIL_ANSWERED_MS }),
    })
  }
  const change = async () => {
    const size = { maxWidth: PICTURE_SIDE, maxHeight: PICTURE_SIDE }
    const picked = await pickImage(app, { from: 'gallery', ...size })
    // Picking may take a while, so the details are asked again whether they are still current.
    // Another try after a failure is the whole of change, which begins with picking.
    if (picked && details.isCurrent) tell(await picture.change(picked.photo), change)
  }
  const remove = async () => tell(await picture.remove(), remove)
  const ask = async () => {
    // The options carry the functions themselves as values: what comes back is change, remove or
    // nothing, and nothing is simply not called.
    const wanted = await choose({
      title,
      as: 'sheet',
      options: [
        { value: change, label: t.changeGroupPhoto, icon: <GalleryIcon />, testId: 'v2-picture-change' },
        ...(info.avatar
          ? [{ value: remove, label: t.removeGroupPhoto, icon: <DeleteIcon />, testId: 'v2-picture-remove' }]
          : []),
      ],
    })
    if (details.isCurrent) await wanted?.()
  }
  return (
    <Tap
      className={styles.picture}
      // Who speaks to the phone may also say the letters that stand there.
      aria-label={`${initialsOf(title)} ${t.changeGroupPhoto}`.trim()}
      testId="v2-group-picture"
      onTap={busy ? undefined : ask}
    >
      {avatar}
      {busy ? (
        <span className={styles.busy}>
          <Ring size={24} />
        </span>
      ) : (
        <span className={styles.badge}>
          <CameraIcon width={18} />
        </span>
      )}
    </Tap>
  )
})
