import { expect, test, vi } from 'vitest'
import { pickFiles } from './picker'

const PICTURE = { accept: 'image/*', most: 1 }

test('a second tap brings up no second window, until the first one has gone', async () => {
  const field = Object.assign(new EventTarget(), { click: vi.fn(), remove: vi.fn() })
  vi.stubGlobal('document', { createElement: () => field, body: { append: vi.fn() } })
  const choice = pickFiles(PICTURE)
  expect(await pickFiles(PICTURE)).toEqual([])
  expect(field.click).toHaveBeenCalledOnce()

  field.dispatchEvent(new Event('cancel'))
  await choice
  void pickFiles(PICTURE)
  expect(field.click).toHaveBeenCalledTimes(2)
})
