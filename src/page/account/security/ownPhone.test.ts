import { expect, test, vi } from 'vitest'
import { Application } from '@/app/user/Application'
import * as MainService from '@/service/MainService'
import { codeToOwnPhone } from './ownPhone'

vi.mock('@/service/MainService')
vi.mock('@/app/user/Application', () => ({
  Application: { userInfo: { phone: '13800138000' }, profile: { load: vi.fn(), hasFailed: false } },
}))

test('no code goes to whoever logs in while the number is read', async () => {
  vi.mocked(MainService.currentUser).mockReturnValue(1)
  vi.mocked(Application.profile.load).mockImplementation(async () => {
    vi.mocked(MainService.currentUser).mockReturnValue(2)
    return undefined
  })
  await codeToOwnPhone('设置密码').send()
  expect(MainService.sendCode).not.toHaveBeenCalled()
})
