// biome-ignore-all lint/plugin/colourInCode: here the chat's looks get their colours
export interface SaleChatPalette {
  readonly page: string
  readonly surface: string
  readonly ink: string
  readonly muted: string
  readonly accent: string
  readonly accentStrong: string
}

export type SaleChatStyle = 'familiar' | 'clean' | 'dark' | 'paper' | 'future'

const palette = (colours: string): SaleChatPalette => {
  const [page, surface, ink, muted, accent, accentStrong] = colours.split(' ') as [
    string,
    string,
    string,
    string,
    string,
    string,
  ]
  return { page, surface, ink, muted, accent, accentStrong }
}

/** The looks among which one chooses for a shop's chat. Bubbles keep their own colours in all of them. */
export const saleChatPalettes: Readonly<Record<SaleChatStyle, SaleChatPalette>> = {
  familiar: palette('#f5f8f7 #ffffff #172c32 #546a70 #0b6e69 #075851'),
  clean: palette('#f3f6fc #ffffff #172338 #56647a #2759a5 #223c66'),
  dark: palette('#101820 #202d39 #f2f6fa #bbc8d6 #26667a #172632'),
  paper: palette('#f2eadc #fffaf0 #392c23 #72604e #805331 #69432c'),
  future: palette('#ededfb #ffffff #252342 #625e7e #5742a1 #34275e'),
}
