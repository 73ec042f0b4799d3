import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { readCashRequests } from './V2NakadMaang.ts'

/** What the server can be asked about a shop's cash. */
export class CashClient {
  private readonly server: ApiClient

  constructor(app: App) {
    this.server = app.get(ApiClient)
  }

  /** The requests that nobody has answered yet. */
  pendingRequests = () => this.server.get('/api/finance/cash/requests/pending', { read: readCashRequests })
}
