import { identityOf } from '@/util/record'

/** A row keeps what it shows while others come and go around it; one without an id is known by its place. */
export const rowKey = (item: unknown, place: number): PropertyKey => identityOf(item) ?? place
