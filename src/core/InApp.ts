import type { App } from './App.ts'

/** What lives in the container: its fields take what they need from there. MobX classes can't extend it. */
export abstract class InApp {
  protected readonly app: App

  constructor(app: App) {
    this.app = app
  }
}
