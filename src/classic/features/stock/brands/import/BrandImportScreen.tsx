/*
 * Leads through a spreadsheet import: choose a shop, get the template, choose the file and send
 * it. The file is copied into memory and sent by the BrandImport held in state. Once that is
 * saved, its outcome moves to `result`, the file is emptied and a new BrandImport stands ready for
 * the next one. While an upload is locked, neither shop nor file can be changed. On leaving, the
 * screen answers true if anything was imported.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { ShopSelector } from '#classic/kit/pick/ShopSelector.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { BrandImport, type BrandImportResult, downloadBrandTemplate } from '#data/stock/brands/BrandImport.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import {
  CheckCircleIcon,
  CloseIcon,
  DocumentIcon,
  DownloadIcon,
  InfoIcon,
  ShopIcon,
  UploadIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snacks } from '#kit/stack/snack.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import { showImportSuccess } from './BrandImportSuccessDialog.tsx'
import styles from './import.module.css'

/** Brings the brands of a spreadsheet into one shop, with their stock. */
export default observer(function BrandImportScreen({ close }: ScreenProps<object, true>) {
  const t = useTexts(brandTexts)
  const app = useApp()
  const { shops, selectedShop, isLoading } = app.get(ShopSelectionProvider)
  const [picked, pick] = useState<Shop>()
  // A shop picked here wins over the one selected in the app, and that one over the first of the
  // list. With no shops at all it is undefined, and then neither template nor upload has an
  // action.
  const shop = picked ?? selectedShop ?? shops[0]
  const [file, setFile] = useState<File>()
  // The function form makes the BrandImport on mounting; written without it, each render would
  // construct one more and throw it away.
  const [upload, setUpload] = useState(() => new BrandImport(app))
  /** Of the last file that went in; "uncounted" when the server's answer was lost. */
  const [result, setResult] = useState<BrandImportResult | 'uncounted'>()
  // Kept apart from `result`, which is cleared when another shop or file is chosen: an earlier
  // import must still be reported on leaving.
  const [hasImported, setImported] = useState(false)
  // `false || undefined` gives undefined, so the opener gets true or nothing, but not false.
  const leave = () => close(hasImported || undefined)
  // Given to the layer as well as to the page's back button, so that both ways out answer with the
  // same value.
  useBack(leave)
  const isLocked = upload.saving.locked
  const chooseShop = (chosen: Shop) => {
    pick(chosen)
    // The results card names the shop that is chosen now, so an old result would stand there under
    // the wrong name.
    setResult(undefined)
  }
  const chooseFile = async () => {
    try {
      const [chosen] = await app.platform.camera.chooseFiles({ spreadsheets: true })
      // An empty list means that nothing was picked: the earlier file and its result stay as they
      // are. The same holds when reading fails below, since the state is set only after the bytes
      // are there.
      if (!chosen) return
      // Who corrects the file meanwhile would else keep the old one from being read.
      setFile(new File([await chosen.arrayBuffer()], chosen.name, { type: chosen.type }))
      setResult(undefined)
      // A new file gets a new BrandImport, so that the saving state of the last one, with its
      // failure, isn't shown beside it.
      setUpload(new BrandImport(app))
    } catch (error) {
      SnackbarHelper.showError(t.fileNotChosen(String(error)))
    }
  }
  const send = async () => {
    // Any end other than 'saved' returns before the state is touched. File and BrandImport stay in
    // place, and the same upload can be tried again with the same button.
    if (!file || !shop || (await upload.upload(file, shop)) !== 'saved') return
    setResult(upload.result ?? 'uncounted')
    setFile(undefined)
    setImported(true)
    setUpload(new BrandImport(app))
    // `upload` is still the object this call began with, not the new one just put in state, so its
    // result can be read here. The page is already up to date when the dialog opens over it.
    // Without counts there is no dialog, and the results card alone tells of the import.
    if (upload.result) await showImportSuccess(app, upload.result, shop.name)
  }
  // What is missing takes the action from a button, not the button from the page: the template
  // needs a shop, the upload a file and a shop. Without a shop both labels ask for one. During an
  // upload the file's remove button goes away and the choice of a file has no action.
  return (
    <Page pad="16px" testId="brand-import" title={t.bulkImport} onBack={leave}>
      <div className={styles.steps}>
        <Card pad={16} shadow>
          <Title
            icon={
              <IconBox
                icon={<ShopIcon />}
                tone={shop ? 'var(--green-deep)' : 'var(--amber-deep)'}
                fill={shop ? 'var(--good-fill)' : 'var(--warn-fill)'}
              />
            }
            text={t.step1}
          />
          <p>{shop ? t.brandsGoTo(shop.name) : isLoading ? t.loadingShops : t.chooseReceiver}</p>
          <ShopSelector shop={shop} disabled={isLocked} testId="import-shop" onPick={chooseShop} />
          {shop && (
            <Strip tone="good" icon={<CheckCircleIcon />}>
              {t.stockGoesTo(shop.name)}
            </Strip>
          )}
        </Card>
        <HowTo shopName={shop?.name} />
        <Card pad={16}>
          <Title icon={<DownloadIcon />} text={t.step2} />
          <p>{shop ? t.templateFor(shop.name) : t.shopThenTemplate}</p>
          <CustomButton
            icon={<DownloadIcon />}
            label={shop ? t.downloadFor(shop.name) : t.selectShopFirst}
            testId="import-template"
            onTap={shop && (() => shareTemplate(app))}
          />
        </Card>
        <Card pad={16}>
          <Title icon={<UploadIcon />} text={t.step3} />
          {file && (
            <div className={styles.file} data-testid="import-file-name">
              <CheckCircleIcon />
              <span>{file.name}</span>
              {!isLocked && (
                <IconButton label={t.removeFile} icon={<CloseIcon width={20} />} onTap={() => setFile(undefined)} />
              )}
            </div>
          )}
          <CustomButton
            kind="outlined"
            icon={<DocumentIcon />}
            label={file ? t.changeFile : t.selectFile}
            testId="import-file"
            onTap={isLocked ? undefined : chooseFile}
          />
          <SureButton
            of={upload.saving}
            icon={<UploadIcon />}
            label={shop ? t.importTo(shop.name) : t.selectShopFirst}
            failed={t.notImported(shop?.name ?? '')}
            testId="import-upload"
            errorTestId="import-error"
            onSave={file && shop && send}
          />
        </Card>
        {result && <Results of={result} shopName={shop?.name} />}
      </div>
    </Page>
  )
})

const Title = ({ icon, text }: { icon: ReactNode; text: string }) => (
  <h2 className={styles.title}>
    {icon}
    {text}
  </h2>
)

const HowTo = ({ shopName }: { shopName: string | undefined }) => {
  const t = useTexts(brandTexts)
  // The heading of each step is also its React key, so the four headings must differ in every
  // language.
  return (
    <Card pad={16}>
      <Title icon={<InfoIcon className={styles.info} />} text={t.howToImport} />
      <ol className={styles.how}>
        {[
          [t.howShop, t.howShopText(shopName ?? t.yourShop)],
          [t.howTemplate, t.howTemplateText],
          [t.howFill, t.howFillText],
          [t.howUpload, t.howUploadText(shopName ?? t.yourShop)],
        ].map(([title, text]) => (
          <li key={title}>
            <span>
              <b>{title}</b>
              {text}
            </span>
          </li>
        ))}
      </ol>
    </Card>
  )
}

/**
 * Downloads the template and passes it to the platform's share. Success is told only if there was
 * a file and sharing it didn't end as 'failed'; without data `share` isn't called and `end` stays
 * falsy.
 */
async function shareTemplate(app: App): Promise<void> {
  const t = app.get(Bhasha).of(brandTexts)
  // The long time is an upper bound: the notice has to last through a slow download and is hidden
  // as soon as the answer is there.
  SnackbarHelper.showInfo(t.downloading, 10_000)
  const answer = await downloadBrandTemplate(app)
  const { data } = answer
  // Hidden before sharing starts, or the notice of a download would still stand there while the
  // user picks where to send the file.
  snacks.hide()
  const end =
    data &&
    (await app.platform.share.share({
      file: data,
      title: t.templateTitle,
      text: t.templateUse,
    }))
  // A failed download passes its answer on, so that the text can give the reason. If the download
  // went well and only the sharing failed, there is no such reason, and undefined goes in with
  // `templateFailed`.
  if (end && end !== 'failed') SnackbarHelper.showSuccess(t.templateReady)
  else SnackbarHelper.showError(failureText(app.get(Bhasha), answer.success ? undefined : answer, t.templateFailed))
}

/**
 * Imported brands listed on the page. Of 8, five are shown and `andMore` gets 3; with exactly 5
 * there is no such line.
 */
const SHOWN = 5

/**
 * Lists all errors, as the page has room for them, where the success dialog shows just the first
 * few.
 */
function Results({ of, shopName }: { of: BrandImportResult | 'uncounted'; shopName: string | undefined }) {
  const t = useTexts(brandTexts)
  // Has to come before the fields are taken out below: the string 'uncounted' has none of them.
  if (of === 'uncounted') {
    return (
      <Card pad={16} testId="import-results">
        <Title icon={<CheckCircleIcon className={styles.good} />} text={t.importResults} />
        <p>{t.uncounted(shopName ?? t.yourShop)}</p>
      </Card>
    )
  }
  const { totalRows, successCount, errorCount, errors, importedBrands } = of
  // Icon and colour follow `errorCount`, the list of details follows `errors`. A count above 0
  // with an empty list therefore gives a warning without details.
  const icon = errorCount > 0 ? <WarningIcon className={styles.warning} /> : <CheckCircleIcon className={styles.good} />
  return (
    <Card pad={16} testId="import-results">
      <Title icon={icon} text={t.importResults} />
      <KeyValue label={t.totalRows} value={totalRows} />
      <KeyValue label={t.successful} value={successCount} tone="var(--green-deep)" />
      <KeyValue label={t.errors} value={errorCount} tone={errorCount > 0 ? 'var(--red-deep)' : undefined} />
      {errors.length > 0 && (
        <section className={styles.list} data-bad>
          <h3>{t.errorDetails}</h3>
          {errors.map(({ row, message }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a row may have several faults
            <p key={at}>
              <b>{t.row(row)}</b> {message}
            </p>
          ))}
        </section>
      )}
      {importedBrands.length > 0 && (
        <section className={styles.list}>
          <h3>{t.importedSuccessfully}</h3>
          {importedBrands.slice(0, SHOWN).map(({ brandName, size }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a brand may stand there twice
            <p key={at}>
              <CheckCircleIcon className={styles.good} width={18} /> {brandName} - {sizeLabel(size)}
            </p>
          ))}
          {importedBrands.length > SHOWN && <i>{t.andMore(importedBrands.length - SHOWN)}</i>}
        </section>
      )}
    </Card>
  )
}
