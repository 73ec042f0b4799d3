import type { App } from './App.ts'

/** For classes that are made with the container: their fields take what they need from there. */
export abstract class InApp {
  protected readonly app: App

  constructor(app: App) {
    this.app = app
  }
}
