import type { Programme } from './plan.ts'

/** By the tour's id. */
export const programmes: Readonly<Record<number, Programme>> = {}
