/*
 * Importing it is enough: window gets Android's bridge and the plug-ins.
 */
import { runOn } from './phone'

runOn('android')
