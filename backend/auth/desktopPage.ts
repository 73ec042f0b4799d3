/** What the web app on a computer shows before somebody has signed it in with his phone. */
export const desktopPage = (): Response =>
  new Response(page, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })

/**
 * The script shows a code, then asks for its state each second. "expired" fetches a new code and
 * goes on; "in" clears the picture but keeps asking, so that a later "out" is noticed and ends the
 * loop. A failed request ends it too, with the last message. The order of the name checks matters:
 * Chrome's agent also contains Safari, and Android's also contains Linux. Since all this stands in
 * a template literal, a backtick or a dollar sign with a brace inside the script would be read by
 * the server's code, hence the joining with plus signs.
 */
const page = `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>Brevanto on the computer</title>
    <style>
      body { display: grid; place-content: center; gap: 16px; min-height: 100vh; margin: 0; text-align: center;
        font: 18px/1.5 system-ui, sans-serif; color: #172c32; }
      svg { width: min(70vw, 360px); }
    </style>
  </head>
  <body>
    <h1>Brevanto on the computer</h1>
    <div id="qr"></div>
    <p id="state" role="status"></p>
    <script>
      const say = (text) => (document.getElementById('state').textContent = text)
      const agent = navigator.userAgent
      const browser = agent.includes('Firefox') ? 'Firefox' : agent.includes('Chrome') ? 'Chrome' : 'Safari'
      const os = ['Windows', 'Android', 'Linux', 'Mac'].find((name) => agent.includes(name)) ?? 'Computer'
      const pause = () => new Promise((done) => setTimeout(done, 1000))
      const show = async () => {
        const body = JSON.stringify({ browser, os, ip: '127.0.0.1' })
        const { qr, picture } = await (await fetch('/standin/desktop', { method: 'POST', body })).json()
        document.getElementById('qr').innerHTML = picture
        say('On your phone: Settings, Link desktop, Scan QR')
        return qr
      }
      const run = async () => {
        let qr = await show()
        for (;;) {
          await pause()
          const { state, name } = await (await fetch('/standin/desktop/state?qr=' + encodeURIComponent(qr))).json()
          if (state === 'expired') qr = await show()
          if (state === 'in' || state === 'out') document.getElementById('qr').textContent = ''
          if (state === 'in') say('Signed in as ' + name)
          if (state === 'out') return say('Signed out')
        }
      }
      run().catch(() => say('The server is gone. Load this page again.'))
    </script>
  </body>
</html>`
