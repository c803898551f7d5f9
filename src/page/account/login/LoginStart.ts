import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import { ask } from '@/navigation/ask'
import { Reactive } from '@/navigation/Reactive'
import type { LoginProvider } from '@/service/api/account'
import { signInOutside, usableProviders } from '../outside/loginProviders'
import { loadLoginPicture, loginPicture } from './loginPicture'

/** Asks whoever hasn't ticked the agreement; returns whether they agree now. */
export async function askForAgreement(): Promise<boolean> {
  const reply = await ask({
    title: '请阅读并同意以下协议',
    content: '为了保障您的个人信息安全 使用登录功能需要你先阅读并同意《用户协议》及《隐私权限》',
    cancel: '不同意',
    confirm: '同意',
  })
  return reply === 'confirm'
}

/** What the pages on which a login begins have in common: the picture, the agreement and the outside sign-ins. */
export class LoginStart extends Reactive {
  isAgree = false
  readonly providers = new Loader(usableProviders)

  constructor(private readonly onSignedIn: () => void) {
    super()
  }

  load() {
    if (!loginPicture.value) void loadLoginPicture()
    void this.providers.load()
  }

  /**
   * Whether the user has ticked the agreement or, if not, accepts it in a dialog now. This doesn't tick the box: a page that
   * wants it ticked does so itself.
   */
  async agrees(): Promise<boolean> {
    return this.isAgree || askForAgreement()
  }

  readonly loginByProvider = action(async (provider: LoginProvider) => {
    if ((await this.agrees()) && (await signInOutside(provider))) this.onSignedIn()
  })
}
