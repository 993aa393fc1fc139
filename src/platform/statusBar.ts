// The signs in the phone's status bar.
import { SystemBars, SystemBarsStyle } from '@capacitor/core'
import { system } from './system'

/** White on a dark head, else dark. Android keeps the app below the bar, whose ground stays light. */
export async function setStatusText(white: boolean) {
  if (system === 'ios') await SystemBars.setStyle({ style: white ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
}
