import type { Component } from 'vue'
import { navigator } from './Navigator'

let serviceSheet: Component | null = null

/** `main.ts` hands over the sheet, which has the ways to reach customer service. */
export function openCustomerServiceWith(sheet: Component): void {
  serviceSheet = sheet
}

/** If the user chooses the chat in the sheet, it sends `chatProduct`, the product of the page below, as a card. */
export function openCustomerService(chatProduct: Record<string, unknown> = {}): void {
  if (serviceSheet) void navigator.sheet(serviceSheet, { chatProduct })
}
