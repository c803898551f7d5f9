import type { BrowserContext, Locator } from '@playwright/test'

/** The operator's staff, who see the codes that were sent and move orders on. */
export class Operator {
  constructor(
    private readonly context: BrowserContext,
    private readonly address: string,
  ) {}

  /** The last code that was sent to a phone. */
  codeFor(phone: string): Promise<string> {
    return this.atRow('验证码', phone, (row) => row.getByText(/^\d{6}$/).innerText())
  }

  /** Presses a button in the row that holds the given words: `press('账号', '13800138000', '停用')`. */
  press(table: string, words: string, action: string, fields: Record<string, string> = {}): Promise<void> {
    return this.atRow(table, words, async (row) => {
      for (const [label, value] of Object.entries(fields)) await row.getByLabel(label, { exact: true }).fill(value)
      // The page reloads with the result; Chromium may hang when a tab closes during that.
      await Promise.all([
        row.page().waitForEvent('load'),
        row.getByRole('button', { name: action, exact: true }).click(),
      ])
    })
  }

  /** Opens a file that the row links to. */
  fileAt(table: string, words: string, name: string): Promise<Buffer> {
    return this.atRow(table, words, async (row) => {
      const path = await row.getByRole('link', { name }).getAttribute('href')
      return (await this.context.request.get(new URL(path ?? '', this.address).href)).body()
    })
  }

  private async atRow<Result>(table: string, words: string, work: (row: Locator) => Promise<Result>): Promise<Result> {
    const page = await this.context.newPage()
    await page.goto(`${this.address}operator?table=${encodeURIComponent(table)}`)
    const row = page.getByRole('row').filter({ hasText: words }).last()
    while (!(await row.isVisible())) await page.reload()
    const result = await work(row)
    await page.close()
    return result
  }
}
