import type { Print } from './Print.ts'

let last: HTMLIFrameElement | undefined

export const browserPrint: Print = async (file) => {
  // Phones' browsers download a PDF in place of showing it in a frame.
  if (!navigator.pdfViewerEnabled) return false
  last?.remove()
  const frame = document.createElement('iframe')
  last = frame
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0;visibility:hidden'
  const address = URL.createObjectURL(file)
  frame.src = address
  const loaded = new Promise((done) => frame.addEventListener('load', done, { once: true }))
  document.body.append(frame)
  await loaded
  URL.revokeObjectURL(address)
  // The frame stays until the next one: the browser still reads from it while its own page for printing is open.
  frame.contentWindow?.print()
  return true
}
