// biome-ignore-all lint/plugin/colourInCode: they are drawn into photos
/** For lines and for words. */
export const penColours: readonly string[] =
  '#ff3b30 #8bff00 #ffd60a #0a84ff #ffffff #000000 #ff9500 #34c759 #00c7be #5e5ce6 #af52de #ff2d92 #b00020 #7a4b00 #0b6e69 #075e54 #003c8f #4a148c #ffb3ab #ffe08a #c8f7c5 #b3e5fc #e1bee7 #8e8e93'.split(
    ' ',
  )
