import type { App } from '#core/App.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import type { IsoDay } from '#core/time/businessDay.ts'

const BOOKED = 'booked_sale_readings'
const IN_DOUBT = 'sale_days_in_doubt'
const MOST_KEPT = 40

/** Which sheet an entry of this phone has become. A reading goes by its job: the same photo may be read once more. */
export const bookedSheetOf = async (app: App, entry: string): Promise<string | undefined> =>
  (await bookedSheets(app)).findLast(([id]) => id === entry)?.[1]

/** Two sales of a day may hold mostly the same goods: who looks for one that may have arrived must not find the other. */
export const sheetsOfOthers = async (app: App, entry: string | undefined): Promise<readonly (string | undefined)[]> =>
  (await bookedSheets(app)).filter(([id]) => id !== entry).map(([, sheet]) => sheet)

export const noteBooked = async (app: App, entry: string, sheet: string): Promise<void> =>
  new RememberedJob(app, BOOKED).keep(
    [...(await bookedSheets(app)).filter(([, known]) => known !== sheet), [entry, sheet]]
      .slice(-MOST_KEPT)
      .map((one) => one.join(' '))
      .join('\n'),
  )

/** Whether a sale of that day once left this phone, and wasn't found in the books: it may have come since. */
export const isDayInDoubt = async (app: App, day: IsoDay): Promise<boolean> => (await daysInDoubt(app)).includes(day)

export const noteDayInDoubt = async (app: App, day: IsoDay): Promise<void> =>
  new RememberedJob(app, IN_DOUBT).keep(
    [...(await daysInDoubt(app)).filter((one) => one !== day), day].slice(-MOST_KEPT).join(' '),
  )

const daysInDoubt = async (app: App) => ((await new RememberedJob(app, IN_DOUBT).read()) ?? '').split(' ')

const bookedSheets = async (app: App) =>
  ((await new RememberedJob(app, BOOKED).read()) ?? '').split('\n').map((line) => line.split(' '))
