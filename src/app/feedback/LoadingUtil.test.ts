import { expect, test, vi } from 'vitest'
import { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { LoadingUtil, loadingBoxes } from './LoadingUtil'

const openPage = () => {
  navigator.entries.value = [...navigator.entries.value, new Entry(navigator, 'page', undefined)]
}

test('a box goes with its page, and says once that it went', () => {
  const onClose = vi.fn()
  const close = LoadingUtil.showLoading({ onClose })
  LoadingUtil.showLoading({ msg: '头像上传中...' })
  openPage()
  LoadingUtil.showLoading({ msg: 'opened with the new page' })
  close()
  expect(onClose).toHaveBeenCalledTimes(1)
  expect(loadingBoxes.value.map(({ msg }) => msg)).toEqual(['opened with the new page'])
  LoadingUtil.hideAllLoading()
  expect(loadingBoxes.value).toEqual([])
})
