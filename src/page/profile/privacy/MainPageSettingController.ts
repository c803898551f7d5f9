import { succeeds } from '@/app/feedback/succeeds'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import { Audience, type Privacy } from '@/service/api/profile'
import * as MainService from '@/service/MainService'
import AudienceSheet from './AudienceSheet.vue'
import type { Setting } from './settings'

export class MainPageSettingController extends Controller<'/MainPageSetting'> {
  /** The home page's own record: it opens this page with the new values at once. */
  private readonly values: Partial<Privacy> = this.entry.argument ?? {}

  audienceOf({ key }: Setting): Audience {
    return this.values[key] ?? Audience.everyone
  }

  choose(setting: Setting) {
    const save = (audience: Audience) => this.mainPageSetting(setting, audience)
    void navigator.sheet(AudienceSheet, { setting, chosen: this.audienceOf(setting), save })
  }

  private async mainPageSetting({ key, sentAs }: Setting, audience: Audience): Promise<boolean> {
    const isSaved = await succeeds(MainService.updateUserInfo({ [sentAs]: audience }), '')
    if (isSaved) this.values[key] = audience
    return isSaved
  }
}
