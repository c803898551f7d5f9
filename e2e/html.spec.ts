import { expect, test } from './journey.ts'

const HOSTILE = `
  <h4>第一条</h4>
  <p class="fixed inset-0" id="app" onclick="document.title = 'bad'">正文</p>
  <img src="/picture/none.webp" onerror="document.title = 'bad'">
  <svg onload="document.title = 'bad'"></svg>
  <iframe srcdoc="<script>parent.document.title = 'bad'</script>"></iframe>
  <style>body { display: none }</style>
  <form action="https://example.com"><input name="password"></form>
  <a href="javascript:document.title = 'bad'">点这里</a>
  <script>document.title = 'bad'</script>`

test('text from the back end can neither act nor disguise itself', async ({ app }) => {
  await app.answer('/agreement/info', { content: HOSTILE })
  await app.open()
  await app.sees('正文')
  await app.page.getByText('正文').click()
  await app.page.getByText('点这里').click()

  await expect(app.page).toHaveTitle('沐程')
  const text = app.page.getByText('正文').locator('..')
  await expect(text.locator('[class], [id], form, input, style, script, iframe, svg')).toHaveCount(0)
})
