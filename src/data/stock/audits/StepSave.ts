import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { type Look, SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'

type Send<Figures> = (figures: Figures, id: EntryId) => Promise<ApiResponse>
export type SaveEnd = Awaited<ReturnType<SureSave['save']>>

/** Figures that may be sent as often as they change. What is typed while they are on their way goes with the next tap. */
export class StepSave<Figures> extends InApp {
  saving: SureSave
  #sent: Figures | undefined
  readonly #send: Send<Figures>
  readonly #look: (figures: Figures) => Look

  constructor(app: App, send: Send<Figures>, look: (figures: Figures) => Look) {
    super(app)
    this.#send = send
    this.#look = look
    this.saving = new SureSave(app)
    makeState(this, { saving: observableRef })
  }

  async save(figures: Figures): Promise<SaveEnd> {
    if (this.saving.state !== 'unknown') this.#sent = figures
    const end = await this.saving.save((id) => this.#send(figures, id), this.#look(figures))
    if (end !== 'saved') return end
    this.renew()
    // What was unclear has arrived, but not what was typed since then.
    return sameJson(this.#sent, figures) ? end : this.save(figures)
  }

  private renew() {
    this.saving = new SureSave(this.app)
  }
}
