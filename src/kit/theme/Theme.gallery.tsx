/*
 * Shows the theme on one page: colour roles and sample words under three looks, the named text
 * styles, the two style functions, and tags for five statuses in each set. It holds no state;
 * everything is drawn from the lists at the top, so a new set or role shows up once it is added
 * there.
 */
import { Tag } from '../controls/Tag.tsx'
import { type StatusSet, useStatusLook } from './statusLook.ts'
import { AppTextStyles, bvTextStyle, v2TextStyle } from './textStyles.ts'

const words = ['₹1,23,456.50', 'दिन का हिसाब', 'ದಿನದ ಲೆಕ್ಕ', 'రోజు లెక్క']
const sets: StatusSet[] = ['v2', 'older', 'stockUpdates', 'records', 'reports', 'audits']
/**
 * 'in_progress' is the server's word, which `statusLook` turns into the label 'running'.
 */
const statuses = ['approved', 'pending', 'rejected', 'draft', 'in_progress']
/**
 * CSS variables without their dashes. Each swatch reads its variable beneath an element with
 * `data-look`, so one role can differ from look to look.
 */
const roles = [
  'accent',
  'accent-dark',
  'ink',
  'ink-soft',
  'error',
  'good',
  'warn',
  'bad',
  'info',
  'outline',
  'card-line',
]

/**
 * A component of its own, because the hook inside mustn't be called in the loops of the gallery.
 */
function Status({ set, status }: { set: StatusSet; status: string }) {
  const { icon: Icon, label, ink, fill } = useStatusLook(set, status)
  return <Tag label={label} ink={ink} fill={fill} icon={<Icon width={14} />} />
}

export default function ThemeGallery() {
  return (
    <div style={{ display: 'grid', gap: 10, padding: 16 }}>
      {(['v2', 'bv', 'older'] as const).map((look) => (
        <div key={look} data-look={look}>
          {look}: {words.join(' · ')}
          <div style={{ display: 'flex' }}>
            {roles.map((role) => (
              <span key={role} title={role} style={{ flex: 1, height: 24, background: `var(--${role})` }} />
            ))}
          </div>
        </div>
      ))}
      {Object.entries(AppTextStyles).map(([name, style]) => (
        <span key={name} className={style} style={name === 'button' ? { background: 'var(--accent)' } : undefined}>
          {name} दिन का हिसाब
        </span>
      ))}
      <span style={v2TextStyle(17, { weight: 600, tnum: true })}>₹1,11,111 v2TextStyle</span>
      <span style={bvTextStyle('var(--bv-ink-soft)', 13, { money: true })}>₹8,88,888 bvTextStyle</span>
      {sets.map((set) => (
        <div key={set} style={{ display: 'flex', flexWrap: 'wrap', gap: 6 }}>
          {set}
          {statuses.map((status) => (
            <Status key={status} set={set} status={status} />
          ))}
        </div>
      ))}
    </div>
  )
}
