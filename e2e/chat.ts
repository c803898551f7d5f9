import type { Traveller } from './Traveller.ts'

/** The rows of the chat that lies on top, or those that hold some words. */
export const rows = (app: Traveller, hasText?: string | RegExp) =>
  app.page.locator('[role=log]:not([inert] *) > ul > li').filter({ hasText })

export async function write(app: Traveller, text: string) {
  await app.page.getByRole('textbox', { name: '消息' }).last().fill(text)
  await app.tap('发送')
}

export async function sendPicture(app: Traveller) {
  await app.page.getByRole('button', { name: '更多', exact: true }).last().tap()
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), app.tap('相册')])
  await chooser.setFiles('public/app-icon.png')
}
