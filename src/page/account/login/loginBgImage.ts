import { ref } from 'vue'
import { drawAdvert } from '@/app/file/drawAdvert'

/** The address of the advert behind the login. It is drawn once, and stays for as long as the app runs. */
export const loginBgImage = ref('')

export async function downloadLoginBg(): Promise<void> {
  const drawn = await drawAdvert('appLogin')
  if (drawn) loginBgImage.value = drawn.picture
}
