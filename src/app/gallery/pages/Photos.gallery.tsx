/*
 * Shows a picture for each scene and tries what the app does with photos: picking, cropping,
 * capturing, viewing and sharing. The order of names is the common thread: photos holds the
 * address at the same index, so a position in the viewer leads to name, id and address alike.
 * PhotosTrial does the work on files and holds the two lists, kept and made, that Made draws.
 * Addresses on another host go through the same image component as the scenes.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { pictureId, type SceneName, scenes } from '#backend/media/Pictures.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ShareIcon } from '#kit/icons.ts'
import { AuthNetworkImage } from '#kit/photos/AuthNetworkImage.tsx'
import { showFullScreenImages } from '#kit/photos/FullScreenImageViewer.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { sharePhoto } from '#kit/photos/sharePhoto.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './Photos.module.css'
import { PhotosTrial } from './PhotosTrial.ts'

/** `?scenes=person,shop`: a large page takes the stand-in a second to draw. */
const wished = new URLSearchParams(location.search).get('scenes')?.split(',')
/**
 * Without the query these are the scenes in the order of their object; with it, the names in the
 * order in which the query has them.
 */
const names = (wished ?? Object.keys(scenes)) as SceneName[]
const addressOf = (name: SceneName) => `/api/chat/media/${pictureId(name)}`
/**
 * One foreign host in three forms: a plain address, one with a query and one with a user name
 * before the host.
 */
const foreign = [
  'https://pictures.example/a.jpg',
  'https://pictures.example/a.jpg?size=2',
  'https://shop@pictures.example/a.jpg',
]

/** Open it as `gallery.html?phone#Photos` after signing in to the app: private photos need both. */
export default observer(function PhotosPage() {
  const app = useApp()
  // Made on the first render and kept for the later ones, so the lists survive a redraw.
  const [trial] = useState(() => new PhotosTrial(app))
  // At zero no copy is mounted. The tap sets it to 10, so the ten images of one address mount
  // together; a second tap changes nothing.
  const [count, setCount] = useState(0)
  // The second name, or "page" when the query has fewer than two.
  const [scene, setScene] = useState<SceneName>(names[1] ?? 'page')
  // Photos left on the disk by an earlier visit are listed without picking anything first.
  useEffect(() => void trial.readKept(), [trial])
  const photos = names.map(addressOf)
  // The index counts in names and photos alike. With the scenes person and shop, index 1 gives the
  // id and the address of shop.
  const share = async (at: number) => {
    const mediaId = pictureId(names[at]!)
    // Name and type are the same for each scene; only mediaId and url tell the photos apart.
    const photo = { mediaId, url: photos[at]!, name: 'scaled_1.jpg', mime: 'image/jpeg', kind: 'image' }
    await sharePhoto(app, photo, app.platform.clock.now())
  }
  // The spread comes first, so the fields written after it win over fields of the same name in
  // photoKinds.chat.
  const view = (at: number) =>
    openPhotos({
      ...photoKinds.chat,
      photos,
      at,
      // Called with a page number of the viewer, which is an index into names because photos was
      // built from them.
      title: (page) => names[page]!,
      actions: [{ label: 'Share', icon: <ShareIcon />, testId: 'photo-share', onTap: share }],
    })
  return (
    <main className={styles.page}>
      <p data-testid="photos-owner">{app.session.getUserPhone() ?? 'Nobody is signed in'}</p>
      <div className={styles.buttons}>
        <Button label="Pick and crop" testId="photos-pick" onTap={trial.pick} />
        <Button label="Page of the register" testId="photos-capture" onTap={trial.capture} />
        <Button kind="outlined" label="Delete them" testId="photos-forget" onTap={trial.forget} />
        <Button kind="outlined" label="Sign out" testId="photos-sign-out" onTap={() => app.session.clearSession()} />
      </div>
      <Made photos={trial.kept} testId="photos-kept" />

      <div className={styles.buttons}>
        <select aria-label="Scene" value={scene} onChange={({ target }) => setScene(target.value as SceneName)}>
          {names.map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
        <Button
          label="Work on it"
          busy={trial.working}
          testId="photos-work"
          onTap={() => trial.work(addressOf(scene))}
        />
      </div>
      <Made photos={trial.made} testId="photos-made" />

      <ul className={styles.grid}>
        {names.map((name, at) => (
          <li key={name}>
            <button type="button" data-testid={`photos-${name}`} onClick={() => view(at)}>
              {name}
            </button>
            <AuthNetworkImage url={addressOf(name)} alt={name} height={150} decodeWidth={300} />
          </li>
        ))}
        {foreign.map((url) => (
          <li key={url}>
            {url}
            <AuthNetworkImage url={url} height={48} width={48} />
          </li>
        ))}
      </ul>
      <div className={styles.buttons}>
        <Button label="Ten of one" testId="photos-ten" onTap={() => setCount(10)} />
        <Button
          label="All, as of a record"
          testId="photos-record"
          onTap={() => showFullScreenImages(app, photos.slice(0, 4))}
        />
      </div>
      <div className={styles.many}>
        {Array.from({ length: count }, (_, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they are all the same
          <AuthNetworkImage key={at} url={addressOf('person')} width={60} height={60} fit="cover" alt="one of ten" />
        ))}
      </div>
    </main>
  )
})

/**
 * Serves both lists, since kept has the same row type as made. A row with an empty address, such
 * as "clarity" or a step that gave no photo, shows its text without an image. The name is the key,
 * so it has to be unique within a list: kept uses file paths, made uses the names of the steps.
 */
const Made = observer(function Made({ photos, testId }: { photos: PhotosTrial['made']; testId: string }) {
  return (
    <ul className={styles.grid} data-testid={testId}>
      {photos.map(({ name, text, address }) => (
        <li key={name}>
          <b>{name}</b> {text}
          {address && <img src={address} alt={name} />}
        </li>
      ))}
    </ul>
  )
})
