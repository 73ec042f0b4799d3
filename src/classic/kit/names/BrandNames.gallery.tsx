import { useState } from 'react'
import { BrandImageVerifyChip } from '#classic/kit/photos/BrandImageVerifyChip.tsx'
import { DisplayNameText } from './DisplayNameText.tsx'
import { VariantItem } from './VariantItem.tsx'

const SIZES = [
  { size: '750ml', price: 620 },
  { size: '180ml', price: 189.6 },
  { size: '90 ml', price: 0 },
]
const label =
  'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"%3E%3Cpath fill="%23860" d="M3 0h3v9H3"/%3E%3C/svg%3E'

export default function BrandNames() {
  const [chosen, choose] = useState<readonly string[]>(['180ml'])
  const [verified, verify] = useState(false)
  const [taken, take] = useState(0)
  const chip = { busy: false, verified: true, mrp: 0, switched: false, onCapture: () => take(taken + 1) }
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {[
        'Old Fort Reserve Whisky 750ml',
        'बिना नाम की बोतल, बहुत लंबे नाम वाली, जो दो पंक्तियों में भी पूरी नहीं आती, इसलिए काट दी जाती है',
      ].map((text) => (
        <DisplayNameText key={text} text={text} boldLength={8} bold={{ fontWeight: 800 }} maxLines={2} />
      ))}
      {SIZES.map(({ size, price }, at) => (
        <VariantItem
          key={size}
          size={size}
          price={price}
          isAdded={at === 0}
          isSelected={chosen.includes(size)}
          testId={`variant-${size}`}
          onTap={() => choose(chosen.includes(size) ? chosen.filter((one) => one !== size) : [...chosen, size])}
        />
      ))}
      <div style={{ display: 'flex', flexWrap: 'wrap', gap: 24 }}>
        <BrandImageVerifyChip {...chip} face="front" verified={verified} onCapture={() => verify(true)} />
        <BrandImageVerifyChip {...chip} face="back" verified={false} />
        <BrandImageVerifyChip {...chip} face="front" busy />
        <BrandImageVerifyChip {...chip} face="back" mrp={849.6} photoUrl={label} testId="chip-back" onView={() => {}} />
        <BrandImageVerifyChip {...chip} face="front" switched testId="chip-switched" onUndo={() => verify(false)} />
      </div>
      Photos taken: {taken}
    </main>
  )
}
