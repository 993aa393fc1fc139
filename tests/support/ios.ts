/*
 * Importing it is enough: window gets the iOS message handler and plug-ins.
 */
import { runOn } from './phone'

runOn('ios')
