/** What an agent works with: the user's screen to point at, and the chat. */
export const agentPage = (phone: string): string => `<!doctype html>
<meta charset="utf-8">
<title>Support agent</title>
<style>
  body { display: flex; gap: 24px; margin: 24px; font: 15px/1.4 system-ui; }
  img { width: 390px; min-height: 300px; border: 1px solid #888; background: #eee; cursor: crosshair; }
  section { display: grid; align-content: start; gap: 12px; width: 380px; }
  #lines { height: 380px; overflow: auto; border: 1px solid #888; padding: 8px; white-space: pre-wrap; }
  #lines a { display: block; }
  button { padding: 8px 12px; }
</style>
<img id="screen" alt="The user's screen">
<section>
  <b id="state"></b>
  <div id="buttons"></div>
  <div id="lines"></div>
  <form id="chat"><input name="text" autocomplete="off" size="34"> <button>Send</button></form>
</section>
<script type="module">
  const phone = ${JSON.stringify(phone)}
  const [screen, state, lines] = ['screen', 'state', 'lines'].map((id) => document.getElementById(id))
  const act = (what, more) =>
    fetch('/standin/agent', { method: 'POST', body: JSON.stringify({ phone, do: what, ...more }) })
  const swipe = (y1, y2) => () => act('swipe', { x1: 0.5, y1, x2: 0.5, y2, ms: 300 })
  const buttons = {
    Join: () => act('join'),
    'Ask for control': () => act('request'),
    'Scroll down': swipe(0.8, 0.3),
    'Scroll up': swipe(0.3, 0.8),
    Back: () => act('back'),
    'Send a photo': () => act('chat', { attach: 'photo' }),
    'Send a PDF': () => act('chat', { attach: 'pdf' }),
    Leave: () => act('leave'),
    End: () => act('end'),
  }
  for (const [label, onclick] of Object.entries(buttons)) {
    document.getElementById('buttons').append(Object.assign(document.createElement('button'), { textContent: label, onclick }))
  }
  document.getElementById('chat').onsubmit = (event) => {
    event.preventDefault()
    void act('chat', { text: event.target.text.value })
    event.target.reset()
  }
  screen.onclick = ({ offsetX, offsetY }) =>
    act('tap', { x: offsetX / screen.clientWidth, y: offsetY / screen.clientHeight })

  let shown = ''
  const look = async () => {
    const answer = await fetch('/standin/agent/state?phone=' + phone)
    const now = await answer.json()
    if (!answer.ok) state.textContent = now.error
    else {
      const { screen: sees, control } = now.consent
      state.textContent = [
        '#' + now.code, now.isOpen ? 'open' : 'ended', now.isConnected ? 'connected' : 'no line',
        sees ? 'sees the screen' : 'sees nothing', control ? 'may point' : 'may not point',
      ].join(' · ')
      if (now.frames && sees) screen.src = '/standin/agent/frame?phone=' + phone + '&' + now.frames
      else screen.removeAttribute('src')
      const text = JSON.stringify(now.lines)
      if (text !== shown) {
        shown = text
        lines.replaceChildren(...now.lines.flatMap((line) => [
          line.from + ': ' + line.text + '\\n',
          ...line.attachments.map(({ url, name }) =>
            Object.assign(document.createElement('a'), {
              textContent: name, target: '_blank', href: url.replace('/api/support', '/standin/agent'),
            })),
        ]))
      }
    }
    setTimeout(look, 300)
  }
  look()
</script>
`
