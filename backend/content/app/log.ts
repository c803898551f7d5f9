import type { Endpoints } from '../../base/endpoint.ts'
import { record } from '../../base/usageLog.ts'

/** Below "/log". */
export const endpoints: Endpoints = {
  'POST /v1/log': record('event'),
  'POST /v1/appStart': record('start'),
  'POST /v1/appTime': record('heartbeat'),
  'POST /v1/viewTime': record('video'),
}
