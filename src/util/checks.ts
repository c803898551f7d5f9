/** A condition of a form, and the message shown while it isn't met. */
export type Check = readonly [isMet: unknown, complaint: string]

/** The message of the first unmet check; undefined when all are met. */
export const firstComplaint = (checks: readonly Check[]): string | undefined => checks.find(([isMet]) => !isMet)?.[1]
