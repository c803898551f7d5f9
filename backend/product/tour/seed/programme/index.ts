import { islands } from './islands.ts'
import { outdoors } from './outdoors.ts'
import type { Programme } from './plan.ts'
import { stays } from './stays.ts'
import { towns } from './towns.ts'

/** By the tour's id. */
export const programmes: Readonly<Record<number, Programme>> = { ...islands, ...stays, ...outdoors, ...towns }
