/** What a form needs, and what the person is told while it lacks that. */
export type Check = readonly [isMet: unknown, complaint: string]

/** A form complains of one thing at a time; of nothing when all is there. */
export const firstComplaint = (checks: readonly Check[]): string | undefined => checks.find(([isMet]) => !isMet)?.[1]
