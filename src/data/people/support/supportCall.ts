import { objectOf, type Read } from '#core/json/JsonFields.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import type { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'

/** A call to the support. Its screens say in their own words what has failed. */
export const supportCall = <T>(server: ServerTransport, request: ServerRequest, read: Read<T>) =>
  serviceCall(server, { tenant: 'ifKnown', ...request }, { success: [200, 201], read: objectOf(read), whole: true })
