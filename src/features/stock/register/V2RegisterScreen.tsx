/*
 * Collects photos of a shop's register by page set and sends them. One RegisterUpload holds the
 * state, and the screen shows a ring while it loads, a confirmation when it is done, and otherwise
 * the form. In the form AddPhotos hands over the files that look like images, the rows choose the
 * set they go to, and the Send button starts the sending. Closing answers true if something was
 * sent.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { looksLikeImage } from '#core/photos/imageHeader.ts'
import { PAGE_SETS, type PageSet } from '#data/stock/register/planPhotoJobs.ts'
import { MOST_REGISTER_PAGES, RegisterUpload } from '#data/stock/register/RegisterUpload.ts'
import { setLabel } from '#data/stock/register/setLabel.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { CameraIcon, CheckCircleIcon, GalleryIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { photoCamera } from '#kit/photos/doors.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useBusy } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ChosenPages } from './ChosenPages.tsx'
import { PageSetLine } from './PageSetLine.tsx'
import { PageThumb } from './PageThumb.tsx'
import styles from './register.module.css'
import type { RegisterInput } from './screens.ts'
import { registerTexts } from './texts/index.ts'

type Props = ScreenProps<RegisterInput, true>

const Register = observer(function Register({ shop, photos, pages, again, close }: Props) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  // The upload keeps this function from the first render, so the texts are looked up at the call
  // and not taken from that render.
  const sayFull = (set: PageSet, left: number) => {
    const { notAddedToSet } = app.get(Bhasha).of(stockTexts)
    snack(notAddedToSet(left, setLabel(app, set), MOST_REGISTER_PAGES[set]), { tone: 'warning' })
  }
  const saySent = (count: number) => snack(`${app.get(Bhasha).of(registerTexts).alreadySent}: ${count}`)
  // The initializer runs once, so later changes of photos, pages or again are not taken up. A new
  // RegisterUpload on each render would lose the pages chosen so far.
  const [upload] = useState(
    () => new RegisterUpload(app, { shopId: shop.id, photos, pages, again, onFull: sayFull, onSent: saySent }),
  )
  // React calls the returned leave as a plain function when the screen goes, so it has to work
  // without its receiver.
  useEffect(() => {
    void upload.load()
    return upload.leave
  }, [upload])
  const t = useTexts(registerTexts)
  const { stockBeingChecked } = useTexts(stockTexts)
  const { sentElsewhere } = useTexts(formTexts)
  const { isSending } = upload
  useBusy(isSending)
  // Back does nothing while pages are being sent. After that the answer is true or undefined, and
  // the group chat follows the progress only on true.
  const leave = () => {
    if (!isSending) close(upload.hasSent ? true : undefined)
  }
  const top = (
    <V2Header
      title={configText('stock.scan.title')}
      subtitle={shop.name}
      backTestId="v2-register-wapas"
      onBack={leave}
    />
  )
  // All hooks of this component stand above this first early return, because React needs the same
  // ones in the same order on each render.
  if (upload.isLoading) {
    return (
      <V2Page top={top}>
        <div className={styles.waiting}>
          <Ring size={24} />
        </div>
      </V2Page>
    )
  }
  if (upload.isDone) {
    return (
      <V2Page top={top} testId="v2-register-bheja">
        <StateView
          look="v2"
          icon={<CheckCircleIcon className={styles.done} width={64} />}
          title={configText('stock.submit.sent')}
          text={stockBeingChecked}
        />
      </V2Page>
    )
  }
  // The tap has a handler only while canSend holds. Both error texts are handed over with it, in
  // the language then shown.
  const send = (
    <V2Button
      label={configText(isSending ? 'stock.submit.sending' : 'stock.submit')}
      icon={isSending && <Ring />}
      minHeight={54}
      testId="v2-register-bhejo"
      onTap={upload.canSend ? () => upload.send(t.pagesNotSent, sentElsewhere) : undefined}
    />
  )
  // A loose photo decides the hint before again does: with both, the question which pages they are
  // is shown. Until it is answered there are no buttons to add more. Loose photos are keyed by
  // file name, so their names must differ.
  return (
    <V2Page
      pad="16px"
      top={top}
      bottom={
        <PageFoot isPlain>
          {upload.missingSet && !isSending && (
            <p className={styles.missing} role="status" data-testid="v2-register-baki">
              {t.setMissing(setLabel(app, upload.missingSet))}
            </p>
          )}
          {send}
        </PageFoot>
      }
    >
      <p className={styles.hint}>{upload.loose.length > 0 ? t.whichPages : again ? t.addPages : t.addBoth}</p>
      {upload.loose.map((photo) => (
        <PageThumb key={photo.name} photo={photo} isLarge />
      ))}
      {PAGE_SETS.map((set) => (
        <PageSetLine key={set} set={set} upload={upload} />
      ))}
      {!isSending && upload.loose.length === 0 && <AddPhotos upload={upload} />}
      {/* Below all that is tapped to add more: they appear one by one, and would push it away under the finger. */}
      {PAGE_SETS.map((set) => (
        <ChosenPages key={set} set={set} upload={upload} />
      ))}
      <FormError text={upload.sending.error} testId="v2-register-galti" />
    </V2Page>
  )
})

export default Register

/**
 * Only the first 12 bytes are read, so a large photo costs little. The header decides, not the
 * file's name or declared type, and a shorter file just gives fewer bytes.
 */
const isPhoto = async (file: File) => looksLikeImage(new Uint8Array(await file.slice(0, 12).arrayBuffer()))

function AddPhotos({ upload }: { upload: RegisterUpload }) {
  const app = useApp()
  const t = useTexts(photoTexts)
  const { notPicked } = useTexts(registerTexts)
  const { noInternet } = useTexts(commonTexts)
  // Makes the tap handler for either source. If the second of three files is no image, arePhotos
  // is [true, false, true]: one message appears, and the first and third are added. The outer
  // catch covers choosing and reading; add is not awaited, so it needs its own catch.
  const addFrom = (source: () => Promise<readonly File[]>) => async () => {
    try {
      const files = await source()
      const arePhotos = await Promise.all(files.map(isPhoto))
      // The desk would look at it for a day, and then refuse the whole set.
      if (arePhotos.includes(false)) snack(t.notRead, { tone: 'error' })
      // The button is free again while they are written: the other set's pages may come at once.
      void upload.add(files.filter((_, at) => arePhotos[at])).catch(() => snack(t.noRoom, { tone: 'error' }))
    } catch (error) {
      // The browser's word for a part of the app that isn't on the phone yet.
      snack(error instanceof TypeError ? noInternet : notPicked, { tone: 'error' })
    }
  }
  // A camera closed without a photo and a refused one both give an empty list, so nothing is added
  // and no error is shown. The photo becomes a File because the upload takes files.
  const photograph = async () => {
    const photo = await open(photoCamera)
    return photo && photo !== 'refused' ? [new File([photo], 'photo.jpg', { type: photo.type })] : []
  }
  return (
    <div className={styles.sources}>
      <V2Button
        outlined
        label={t.gallery}
        icon={<GalleryIcon />}
        testId="v2-register-gallery"
        onTap={addFrom(() => choosePhotos(app, { many: true }))}
      />
      <V2Button
        outlined
        label={t.camera}
        icon={<CameraIcon />}
        testId="v2-register-camera"
        onTap={addFrom(photograph)}
      />
    </div>
  )
}
