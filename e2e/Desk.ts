import { mkdtemp, rename, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { drawRegisterPage, type PageForm } from '../backend/media/drawRegisterPage.ts'

/** What lies before a phone's camera: `newPhone({ sees: desk.film })`, then `desk.lay('Monday')` and take a photo. */
export class Desk {
  readonly film: string
  private readonly folder: string

  private constructor(folder: string) {
    this.folder = folder
    this.film = join(folder, 'film.mjpeg')
  }

  static async withPage(name: string): Promise<Desk> {
    const desk = new Desk(await mkdtemp(join(tmpdir(), 'brevanto-desk-')))
    await desk.lay(name)
    return desk
  }

  /** Another page of the register. The live picture stays that of the first one; photos show this one. */
  lay = async (name: string, form: PageForm = {}): Promise<void> =>
    this.layPhoto(await drawRegisterPage(name, { longSide: 1000, ...form }).bytes())

  async layPhoto(jpeg: Uint8Array): Promise<void> {
    const next = join(this.folder, 'next')
    await writeFile(next, jpeg)
    await rename(next, this.film)
  }

  clear = (): Promise<void> => rm(this.folder, { recursive: true, force: true })
}
