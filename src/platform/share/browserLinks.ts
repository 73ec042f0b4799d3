import type { Links } from './Share.ts'

const WEB = ['https:', 'http:']
/** Handed to another app. Anything else, scripts above all, would run as a part of ours. */
const OTHER_APPS = ['tel:', 'sms:', 'mailto:', 'geo:', 'whatsapp:', 'upi:', 'market:']

export const browserLinks: Links = {
  open: (address) => {
    const scheme = URL.canParse(address) ? new URL(address).protocol : ''
    if (OTHER_APPS.includes(scheme)) {
      location.assign(address)
      return true
    }
    // With `noopener` the answer is always null, so that a refusal shows only in the missing tap.
    if (!WEB.includes(scheme) || navigator.userActivation?.isActive === false) return false
    window.open(address, '_blank', 'noopener')
    return true
  },
}
