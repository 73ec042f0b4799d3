/*
 * Loads one original through ReviewPhotoLoader and shows it by its content: a PDF in the inline
 * viewer, anything else in the photo viewer with a share action. Until there is a file, a plain
 * page holds the ring or the fault. The session is remembered at the first render, and the file is
 * shown only while it is still the same.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ReviewPhotoFailure } from '#core/photos/photoUrl.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { mediaPath } from '#data/chat/chat/mediaCalls.ts'
import type { PhotoManifestSource } from '#data/chat/photo-manifest/photoManifest.ts'
import { photoManifestTexts } from '#data/chat/photo-manifest/texts/index.ts'
import { InlinePdfViewer } from '#features/papers/pdf/screens.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { ShareIcon } from '#kit/icons.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { photoKinds } from '#kit/photos/openPhotos.ts'
import PhotoViewer from '#kit/photos/PhotoViewer.tsx'
import { sharePhoto } from '#kit/photos/sharePhoto.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ManifestFault } from './ManifestFault.tsx'
import { sourceKey } from './SourceTile.tsx'

interface Paper {
  readonly file?: Blob
  readonly isPdf?: boolean
  /** Why there is no file. */
  readonly status?: number
}

export default observer(function ManifestOriginal({ source, close }: ScreenProps<{ source: PhotoManifestSource }>) {
  const app = useApp()
  const { share } = useTexts(photoTexts)
  const { original } = useTexts(photoManifestTexts)
  // useState keeps the checker of the first render; a new one at each render would compare the
  // session only with itself.
  const [isSameSession] = useState(() => app.session.sameAsNow())
  const isValid = isSameSession()
  const url = mediaPath(source.mediaId)
  const { paper, retry } = usePaper(url)
  const file = paper?.file
  if (isValid && file) {
    if (!paper.isPdf) {
      const photo = { url, mediaId: source.mediaId, name: original, mime: '', kind: 'image' }
      const send = () => sharePhoto(app, photo, app.platform.clock.now())
      const actions = [{ label: share, icon: <ShareIcon />, testId: 'v2-photo-viewer-share', onTap: send }]
      return <PhotoViewer {...photoKinds.chat} photos={[url]} title={original} actions={actions} close={close} />
    }
    return (
      <InlinePdfViewer
        sourceKey={sourceKey(source)}
        title={`${original}.pdf`}
        loadBytes={async () => file}
        onClose={() => close()}
      />
    )
  }
  // Reached without a file or in a changed session. The latter shows as 401 and gets no retry.
  return (
    <V2Page title={original} onBack={close}>
      {!isValid && <ManifestFault status={401} />}
      {isValid && (paper ? <ManifestFault status={paper.status ?? 0} onRetry={retry} /> : <Ring size={24} />)}
    </V2Page>
  )
})

/** What it is says its beginning, and not its name. */
function usePaper(url: string): { paper: Paper | undefined; retry: () => void } {
  const app = useApp()
  const [tries, setTries] = useState(0)
  const [paper, setPaper] = useState<Paper>()
  useEffect(() => {
    // Each run of the effect has its own flag: an answer that comes after unmounting, another url
    // or a retry is dropped.
    let isWanted = true
    const load = async (): Promise<Paper> => {
      try {
        const file = await app.get(ReviewPhotoLoader).load(url, { retry: tries > 0 })
        // The first five bytes tell a PDF: a file that begins with '%PDF-1.7' gives true, a JPEG
        // false.
        return { file, isPdf: (await file.slice(0, 5).text()) === '%PDF-' }
      } catch (failure) {
        // A failure of another kind, or one without a status, becomes 0, for which ManifestFault
        // has its general sentence.
        return { status: (failure instanceof ReviewPhotoFailure && failure.status) || 0 }
      }
    }
    void load().then((loaded) => isWanted && setPaper(loaded))
    return () => {
      isWanted = false
    }
  }, [app, url, tries])
  const retry = () => {
    setPaper(undefined)
    // The changed count runs the effect again, now with retry: true, since 1 > 0.
    setTries(tries + 1)
  }
  return { paper, retry }
}
