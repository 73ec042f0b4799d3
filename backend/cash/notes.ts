/** The notes that the server takes, whatever the app offers. */
export const NOTES = [500, 200, 100, 50, 20, 10]

/** In the form of a night, old notes and coins too. */
export const NIGHT_NOTES = [2000, ...NOTES, 5, 2, 1]

/** Whether each is one of these, with how often it was counted. */
export const areNotes = (counted: object, taken: readonly number[]): boolean =>
  Object.entries(counted).every(
    ([note, times]) =>
      taken.some((one) => `${one}` === note) && Number.isInteger(times) && times >= 0 && times <= 999_999,
  )
