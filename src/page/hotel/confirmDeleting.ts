import { ask } from '@/navigation/ask'

export async function confirmDeleting(): Promise<boolean> {
  return (await ask({ title: '提示', content: '确认删除吗？', cancel: '取消', confirm: '确认' })) === 'confirm'
}
