import type { Component } from 'vue'
import { navigator } from './Navigator'

let serviceSheet: Component | null = null

/** `main.ts` hands over the sheet with the ways to reach customer service. */
export function serveWith(sheet: Component): void {
  serviceSheet = sheet
}

/** Opens that sheet. If the user then chooses the chat, it sends `goods`, the product of the page below, as a card. */
export function callService(goods: Record<string, unknown> = {}): void {
  if (serviceSheet) void navigator.sheet(serviceSheet, { goods })
}
