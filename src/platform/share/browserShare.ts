import type { Share } from './Share.ts'

const KEPT_FOR_DOWNLOAD_MS = 60_000

export const browserShare: Share = {
  share: async ({ text, title, file }) => {
    const what = { ...(text && { text }), ...(title && { title }), ...(file && { files: [file] }) }
    try {
      if (navigator.canShare?.(what)) {
        await navigator.share(what)
        return 'done'
      }
    } catch (error) {
      const { name, message } = error as DOMException
      // Chrome calls it the same when no sheet came, as on a phone that is full.
      const hasNoSheet = name === 'AbortError' && /fail|internal/i.test(message)
      if (name === 'AbortError' && !hasNoSheet) return 'cancelled'
      // The browser forgets a tap after some seconds and then shows no sheet: a long report was being made.
      if (name !== 'NotAllowedError' && !hasNoSheet) return 'failed'
    }
    return download(file ?? new File([text ?? ''], `${title || 'Brevanto'}.txt`, { type: 'text/plain' }))
  },
  download,
}

async function download(file: File): Promise<'done' | 'failed'> {
  try {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(file)
    link.download = file.name
    link.click()
    setTimeout(() => URL.revokeObjectURL(link.href), KEPT_FOR_DOWNLOAD_MS)
    return 'done'
  } catch {
    return 'failed'
  }
}
