import type { Component } from 'vue'
import { navigator } from './Navigator'

let serviceSheet: Component | null = null

/** `main.ts` hands over the sheet with the ways to reach customer service. */
export function serveWith(sheet: Component): void {
  serviceSheet = sheet
}

/** Shows them. A page with a product hands it over: the chat then offers it as a card. */
export function callService(goods: Record<string, unknown> = {}): void {
  if (serviceSheet) void navigator.sheet(serviceSheet, { goods })
}
