import { expect, test, vi } from 'vitest'
import { currentToast } from '@/app/feedback/ToastUtil'
import { startController } from '@/app/state/testing'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/ServiceAnswer'
import { NewPhoneController } from './NewPhoneController'

vi.mock('@/service/MainService')

test('the last step gets the number that the code went to, whatever was typed since', async () => {
  const open = vi.spyOn(navigator, 'open').mockResolvedValue(undefined)
  vi.mocked(MainService.sendCode).mockResolvedValue(ok(null))
  const { page } = startController(NewPhoneController, { token: 'old-phone' })
  page.phone = '13900001111'
  const sending = page.sendCode()
  page.phone = '139'
  await sending
  expect(open).toHaveBeenCalledExactlyOnceWith('/NewPhoneVerify', { token: 'old-phone', phone: '13900001111' })
})

test('a number with which nobody could log in is not taken', async () => {
  vi.mocked(MainService.sendCode).mockClear()
  const { page } = startController(NewPhoneController, { token: 'old-phone' })
  page.phone = '61234567'
  await page.sendCode()
  expect(currentToast.value?.text).toBe('请输入正确的手机号')
  expect(MainService.sendCode).not.toHaveBeenCalled()
})
