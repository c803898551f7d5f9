export interface VisaApplication {
  /** How long it takes once all documents are in. */
  readonly workingDays: number
  readonly username: string
  readonly phone: string
}
