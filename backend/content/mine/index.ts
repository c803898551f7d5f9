import type { Endpoints } from '../../base/endpoint.ts'
import * as favourites from './favourites.ts'
import * as reviews from './reviews.ts'

export const endpoints: Endpoints = { ...favourites.endpoints, ...reviews.endpoints }
