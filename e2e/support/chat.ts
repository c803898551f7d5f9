import { expect } from '@playwright/test'
import type { Traveller } from './Traveller.ts'

/** The rows of the chat that lies on top, or those that hold some words. */
export const rows = (app: Traveller, hasText?: string | RegExp) =>
  app.page.locator('[role=log]:not([inert] *) > ul > li').filter({ hasText })

export async function write(app: Traveller, text: string) {
  const field = app.page.getByRole('textbox', { name: '消息' }).last()
  await field.fill(text)
  // On a busy machine the page can show before its socket connects.
  await expect(async () => {
    await field.press('Enter')
    await expect(field).toHaveValue('', { timeout: 3000 })
  }).toPass()
}

export async function sendPicture(app: Traveller) {
  await app.page.getByRole('button', { name: '更多', exact: true }).last().tap()
  await app.chooseFile('相册')
}
