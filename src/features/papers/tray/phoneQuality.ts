import type { TrayNaap } from '#core/photos/trayNaap.ts'
import type { TrayNateeja } from './Panna.ts'

/** How the logs call each result, and the marks over the photo. */
export const phoneCodes: Readonly<Record<TrayNateeja, string>> = {
  theek: 'ok',
  a2: 'A2.fail',
  a3Andhera: 'A3.fail.dark',
  a3Chamak: 'A3.fail.bright',
  a5: 'A5.fail.low_contrast',
}

/**
 * The newer grading forgives a little blur, and glare on a page whose writing is still dark. Light comes first: without
 * it the steadiest hand measures as blurred, and whoever hears that takes the same dark photo again.
 */
export function gradePhoto({ sharpness, mean, spread, darkShare }: TrayNaap, isNewer: boolean): TrayNateeja {
  if (mean < 19) return 'a3Andhera'
  if (mean > 241 && (!isNewer || darkShare < 0.0005)) return 'a3Chamak'
  if (spread < 14) return 'a5'
  return sharpness < (isNewer ? 20 : 27) ? 'a2' : 'theek'
}
