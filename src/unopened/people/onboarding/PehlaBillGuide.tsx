/*
 * Draws a fixed text without any state of its own; the link passes the tap to onOk, so taking the
 * guide away is the caller's part.
 */
import styles from '#classic/features/people/onboarding/onboarding.module.css'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { CameraIcon } from '#kit/icons.ts'

export default function PehlaBillGuide({ onOk }: { onOk: () => unknown }) {
  return (
    <section className={styles.guide} data-look="bv" data-testid="guide-pehla-bill">
      <CameraIcon />
      <p>अपने सबसे पहले बिल की फ़ोटो यहाँ भेजें — स्टॉक अपने आप दर्ज हो जाएगा</p>
      <BvLink text="ठीक है" testId="guide-pehla-bill-ok" onTap={onOk} />
    </section>
  )
}
