/** A row keeps what it shows while others come and go around it; one without an id is known by its place. */
export function rowKey(item: unknown, place: number): PropertyKey {
  const { id, type } = Object(item) as { id?: unknown; type?: unknown }
  return id === undefined || id === null ? place : `${type}_${id}`
}
