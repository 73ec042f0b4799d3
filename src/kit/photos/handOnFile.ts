import type { App } from '#core/App.ts'
import { safeMediaFileName } from '#core/files/safeMediaFileName.ts'
import { loadMediaBytes } from '#core/photos/ReviewPhotoLoader.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { Share } from '#platform/share/Share.ts'
import { snack, snacks } from '../stack/snack.ts'
import { photoTexts } from './texts/index.ts'

const NOTICE = 'file-on-its-way'
const SOON_MS = 600

interface ServerFile {
  readonly url: string
  readonly name: string
  readonly type: string
  /** The file itself, where a page shows it already. */
  readonly loaded?: Blob | undefined
}

type Give = (file: File) => ReturnType<Share['share']>

/** Gives the phone, or another app, a file of the server, and says so when it can't be had. */
export async function handOnFile(app: App, { url, name, type, loaded }: ServerFile, give: Give): Promise<void> {
  const isSameSession = app.session.sameAsNow()
  try {
    const bytes = loaded ?? (await load(app, url))
    if (!isSameSession()) return
    if ((await give(new File([bytes], safeMediaFileName(name, type), { type }))) !== 'failed') return
  } catch {}
  if (isSameSession()) snack(app.get(Bhasha).of(photoTexts).fileNotLoaded, { tone: 'error' })
}

/** On a slow line it says that the file is on its way: nothing else shows that a tap was heard. */
async function load(app: App, url: string): Promise<Blob> {
  const say = () => snack(app.get(Bhasha).of(commonTexts).processing, { stays: true, testId: NOTICE })
  const cancel = app.platform.clock.after(SOON_MS, say)
  const end = () => {
    cancel()
    if (snacks.shown?.testId === NOTICE) snacks.hide()
  }
  const forget = app.session.onChange(end)
  try {
    return await loadMediaBytes(app, url)
  } finally {
    forget()
    end()
  }
}
