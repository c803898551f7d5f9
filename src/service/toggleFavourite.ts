import { SUCCESS } from './BaseModel'
import { type Parameters, WITH_TOKEN } from './BaseService'
import { host } from './host'
import { main } from './main'

/** Adds something to the favourites or takes it out, and lets the lists that show them know. */
export async function toggleFavourite(path: string, parameters: Parameters) {
  const answer = await main.get(path, parameters, WITH_TOKEN)
  if (answer.code === SUCCESS) host.favouriteChanged()
  return answer
}
