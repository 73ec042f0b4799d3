import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { languageTags, pickText } from '#core/config/languages.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { BvBridge } from './BvBridge.ts'
import styles from './V2WebScreen.module.css'
import { WebScreens } from './WebScreens.ts'

/** A page of the web inside the app, if the server still declares it. */
export default observer(function V2WebScreen({ path, close }: ScreenProps<{ path: string }>) {
  const app = useApp()
  const { language, configText } = app.get(Bhasha)
  const [spec] = useState(() => app.get(WebScreens).find(path))
  const [isLost, setLost] = useState(false)
  useEffect(() => {
    if (!spec) app.get(RingLog).add('web_screen_refused', { path })
  }, [app, spec, path])
  return (
    <V2Page ownScroll title={pickText(spec?.title, languageTags[language]) ?? ''} onBack={close}>
      {spec && !isLost ? (
        <Frame path={path} url={spec.url} onClose={close} onLost={() => setLost(true)} />
      ) : (
        <p className={styles.words}>{configText('sdui.web.not_available')}</p>
      )}
    </V2Page>
  )
})

interface FrameProps {
  path: string
  url: string
  onClose: () => void
  onLost: () => void
}

const Frame = observer(function Frame({ path, url, onClose, onLost }: FrameProps) {
  const app = useApp()
  const frame = useRef<HTMLIFrameElement>(null)
  const [isLoaded, setLoaded] = useState(false)
  const [turn, setTurn] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: one bridge for as long as the page is open
  useEffect(() => {
    const bridge = new BvBridge(app, path, { toast: (text) => snack(text), close: onClose })
    const hear = async ({ source, origin, data }: MessageEvent) => {
      const page = frame.current?.contentWindow
      if (!page || source !== page) return
      const answer = await bridge.hear(data, origin)
      // Whoever is in the frame by now gets nothing that was meant for the one who asked.
      if (answer) page.postMessage(JSON.stringify(answer), origin)
    }
    const refused = ({ effectiveDirective, blockedURI }: SecurityPolicyViolationEvent) => {
      if (effectiveDirective !== 'frame-src') return
      app
        .get(RingLog)
        .add('web_nav_refused', { host: URL.canParse(blockedURI) ? new URL(blockedURI).host : blockedURI })
      // The browser has emptied the frame. A page that leads away without a tap would do so again and again.
      if (navigator.userActivation?.isActive) setTurn((last) => last + 1)
      else onLost()
    }
    addEventListener('message', hear)
    document.addEventListener('securitypolicyviolation', refused)
    const stopFollowing = app.session.onChange(onClose)
    return () => {
      removeEventListener('message', hear)
      document.removeEventListener('securitypolicyviolation', refused)
      stopFollowing()
      bridge.end()
    }
  }, [])

  return (
    <div className={styles.frame}>
      <iframe
        key={turn}
        ref={frame}
        title={url}
        src={url}
        data-testid="v2-web-frame"
        // Neither new windows nor the app's own place: the page stays in its frame.
        sandbox="allow-scripts allow-same-origin allow-forms"
        onLoad={() => setLoaded(true)}
      />
      {!isLoaded && <p className={styles.words}>{app.get(Bhasha).configText('sdui.web.loading')}</p>}
    </div>
  )
})
