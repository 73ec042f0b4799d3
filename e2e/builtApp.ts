import { buildDemo } from '../tools/build.mjs'

/** A folder of its own, so that tests don't disturb what `npm start` is serving. */
export const APP_FOLDER = '.cache/e2e-app'

/** Builds the app once for all roads. With BREVANTO_URL they walk on a server that runs already. */
export default async function builtApp(): Promise<void> {
  if (!process.env.BREVANTO_URL && !(await buildDemo(APP_FOLDER))) throw new Error('The app could not be built')
}
