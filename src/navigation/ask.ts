import type { Component } from 'vue'
import { navigator } from './Navigator'

export interface Question {
  readonly title?: string
  readonly content?: string
  readonly cancel?: string
  readonly confirm?: string
  /** Leaves one button over the full width. */
  readonly hideCancel?: boolean
  /** Whether a tap beside the dialog closes it; yes unless told otherwise. */
  readonly dismissible?: boolean
  /** Whether even the back key leaves it open. */
  readonly persistent?: boolean
  /** Whether it stays when the page below closes. */
  readonly outlivesPage?: boolean
}

export type Reply = 'confirm' | 'cancel'

let questionDialog: Component | null = null

/** `main.ts` hands over the dialog that shows the questions. */
export function askWith(dialog: Component): void {
  questionDialog = dialog
}

/** Asks in the standard dialog; returns undefined when it was closed without a button. */
export function ask({ dismissible, persistent, outlivesPage, ...question }: Question): Promise<Reply | undefined> {
  if (!questionDialog) throw new Error('No dialog to ask with')
  return navigator.dialog(questionDialog, question, { dismissible, persistent, outlivesPage })
}
