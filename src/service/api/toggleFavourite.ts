import { type Parameters, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'

/** Adds something to the favourites or takes it out. */
export const toggleFavourite = (path: string, parameters: Parameters) => main.get(path, parameters, WRITES)
