import { type Parameters, WRITES } from '../connection/BaseService'
import { host } from '../connection/host'
import { main } from '../connection/main'
import { SUCCESS } from '../model/BaseModel'

/** Adds something to the favourites or takes it out, and lets the lists that show them know. */
export async function toggleFavourite(path: string, parameters: Parameters) {
  const answer = await main.get(path, parameters, WRITES)
  if (answer.code === SUCCESS) host.favouriteChanged()
  return answer
}
