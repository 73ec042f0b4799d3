/** A page of another origin that the app shows, as its maker would write one. `appUrl` is where the app lives. */
export const samplePage = (appUrl: string): Response =>
  new Response(page(appUrl), { headers: { 'Content-Type': 'text/html; charset=utf-8' } })

/**
 * Builds the sample page's HTML, with `appUrl` filled in only as the address of the bridge script.
 * That script is loaded in the head because the inline one calls a global `bv` that it doesn't
 * define itself. The keys of `actions` must match button ids: a key without its button would throw
 * and leave the later buttons dead. A press shows the id with dots, then the result as JSON or the
 * `error` of what was thrown. `photos` is shared between two buttons: Camera replaces it and
 * Upload sends it, so an Upload pressed first sends an empty list and `pages: 0`.
 */
const page = (appUrl: string) => `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>Rates</title>
    <style>
      body { font: 16px/1.5 system-ui, sans-serif; margin: 0; padding: 16px; color: #172c32; }
      button, a { display: block; width: 100%; min-height: 48px; margin-block: 8px; font: inherit; }
      output { display: block; white-space: pre-wrap; overflow-wrap: anywhere; }
    </style>
    <script src="${appUrl}/webBridge.js"></script>
  </head>
  <body>
    <h1>Rates</h1>
    <p>Old Oak 750 ml: ₹ 640</p>
    <button id="toast">Toast</button>
    <button id="token">Token</button>
    <button id="camera">Camera</button>
    <button id="upload">Upload</button>
    <button id="close">Close</button>
    <a id="foreign" href="https://www.example.org/">A foreign page</a>
    <output></output>
    <script>
      let photos = []
      const actions = {
        toast: () => bv.toast('Rates are from today'),
        token: async () => ((await bv.getToken()) ? 'The app gave its token' : 'No token'),
        camera: async () => (photos = await bv.openCamera({ page_limit: 2 })),
        upload: () => bv.upload('/api/demo/web-upload', photos, { note: 'Rates', pages: photos.length }, 'photo'),
        close: () => bv.close(),
      }
      for (const [id, act] of Object.entries(actions)) {
        document.getElementById(id).onclick = async () => {
          const output = document.querySelector('output')
          output.textContent = id + ' …'
          try {
            output.textContent = id + ': ' + JSON.stringify(await act())
          } catch (fault) {
            output.textContent = id + ' refused: ' + fault.error
          }
        }
      }
    </script>
  </body>
</html>
`
