import { expect, test, vi } from 'vitest'
import { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { LoadingUtil, loadingBoxes } from './LoadingUtil'

const openPage = () => {
  navigator.entries.value = [...navigator.entries.value, new Entry(navigator, 'page', undefined)]
}

test('a box goes with its page, unless it was asked to stay, and says once that it went', () => {
  const onClose = vi.fn()
  const close = LoadingUtil.showLoading({ onClose })
  LoadingUtil.showLoading({ msg: '头像上传中...', outlivesPage: true })
  openPage()
  LoadingUtil.showLoading({ msg: 'opened with the new page' })
  close()
  expect(onClose).toHaveBeenCalledTimes(1)
  expect(loadingBoxes.value.map(({ msg }) => msg)).toEqual(['头像上传中...', 'opened with the new page'])
  LoadingUtil.hideAllLoading()
  expect(loadingBoxes.value).toEqual([])
})
