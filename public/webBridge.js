// For web pages that Brevanto shows inside itself. A page loads this file from the app's own address, then asks the app
// through `window.bv`. Each call answers a promise; a refused one rejects with { error }.
;(() => {
  if (window.bv || window.parent === window) return
  const app = new URL(document.currentScript.src).origin
  const waiting = new Map()
  let last = 0

  const call = (fn, ...args) =>
    new Promise((resolve, reject) => {
      last += 1
      waiting.set(last, { resolve, reject })
      window.parent.postMessage(JSON.stringify({ id: last, fn, args }), app)
    })

  window.addEventListener('message', ({ source, origin, data }) => {
    if (source !== window.parent || origin !== app) return
    const [id, ok, value] = JSON.parse(data)
    const call = waiting.get(id)
    waiting.delete(id)
    if (ok) call?.resolve(value)
    else call?.reject(value)
  })

  window.bv = {
    getToken: () => call('getToken'),
    openCamera: (options = {}) => call('openCamera', options),
    upload: (endpoint, files = [], fields = {}, name = 'file') => call('upload', endpoint, files, fields, name),
    close: () => call('close'),
    toast: (text) => call('toast', text),
  }
})()
