/*
 * Maps each quality issue to an English title, an icon and two tips, and each tier to its English
 * name. These are finished words, unlike `issueLooks`, whose tips are keys into the translated
 * texts. `satisfies` makes the compiler demand an entry for each `QualityIssue` while keeping the
 * precise type of the object, so a new issue needs its words here before the code compiles.
 */
import type { QualityIssue, QualityTier } from '#classic/data/papers/photo-quality/QualityIssue.ts'
import {
  BlurIcon,
  ContrastIcon,
  DarkIcon,
  FrameIcon,
  ScreenshotIcon,
  SunIcon,
  TiltIcon,
  ZoomInIcon,
} from '#kit/icons.ts'

/** What is said of each, in English as on all older screens. Two tips are enough for a small sheet. */
export const issueWords = {
  blurry: {
    title: 'Blurry',
    Icon: BlurIcon,
    tips: ['Hold phone steady with both hands', 'Rest phone on a surface'],
  },
  tooDark: { title: 'Too Dark', Icon: DarkIcon, tips: ['Move to a brighter area', 'Turn on the flash'] },
  tooBright: { title: 'Too Bright', Icon: SunIcon, tips: ['Move away from direct light', 'Turn off the flash'] },
  noEdges: {
    title: 'No Edges',
    Icon: FrameIcon,
    tips: ['Position document fully in frame', 'Use a contrasting background'],
  },
  tooSmall: {
    title: 'Too Small',
    Icon: ZoomInIcon,
    tips: ['Move closer to the document', 'Fill at least 50% of the frame'],
  },
  tilted: {
    title: 'Tilted',
    Icon: TiltIcon,
    tips: ['Hold the phone parallel to the page', 'Re-align so the register fills the frame square-on'],
  },
  lowContrast: {
    title: 'Low Contrast',
    Icon: ContrastIcon,
    tips: ['Move out of direct sunlight or harsh glare', 'Find a spot with even, indirect lighting'],
  },
  likelyScreenshot: {
    title: 'Photo Looks Washed Out',
    Icon: ScreenshotIcon,
    tips: [
      'This photo looks washed-out (bright but low contrast)',
      'Likely cause: it was opened in the photo viewer / gallery and re-saved — please re-shoot from the camera directly',
    ],
  },
} satisfies Record<QualityIssue, { title: string; Icon: unknown; tips: readonly string[] }>

/**
 * The annotation demands a word for each `QualityTier`, so looking up a tier needs no fallback,
 * and `Readonly` bars assigning to an entry.
 */
export const tierWords: Readonly<Record<QualityTier, string>> = {
  excellent: 'Excellent',
  good: 'Good',
  acceptable: 'Acceptable',
  poor: 'Poor',
}
