/** Whether there are Telugu or Kannada letters in it, which a box of whole lines would cut off below. */
export const reachesLow = (text: string): boolean => /[\u0c00-\u0cff]/.test(text)
