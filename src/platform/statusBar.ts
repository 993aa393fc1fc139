// The signs in the phone's status bar.
import { system } from './system'

/** White on a dark head, else dark. Android keeps the app below the bar, whose ground stays light. */
export async function setStatusText(white: boolean) {
  if (system !== 'ios') return
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  await StatusBar.setStyle({ style: white ? Style.Dark : Style.Light })
}
