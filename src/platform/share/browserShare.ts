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
      const reason = error instanceof DOMException ? error.name : ''
      if (reason === 'AbortError') return 'cancelled'
      // The browser forgets a tap after some seconds and then shows no sheet: a long report was being made.
      if (reason !== 'NotAllowedError') return 'failed'
    }
    return download(file ?? new File([text ?? ''], `${title || 'Brevanto'}.txt`, { type: 'text/plain' }))
  },
  download,
}

function download(file: File): 'done' | 'failed' {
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
