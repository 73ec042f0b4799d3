import type { Share, Shared } from './Share.ts'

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
    return download({ text, title, file })
  },
}

function download({ text = '', title, file }: Shared): 'done' | 'failed' {
  try {
    const content = file ?? new File([text], `${title || 'Brevanto'}.txt`, { type: 'text/plain' })
    const link = document.createElement('a')
    link.href = URL.createObjectURL(content)
    link.download = content.name
    link.click()
    setTimeout(() => URL.revokeObjectURL(link.href), KEPT_FOR_DOWNLOAD_MS)
    return 'done'
  } catch {
    return 'failed'
  }
}
