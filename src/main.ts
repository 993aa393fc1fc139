/*
 * Loads the global styles and starts the app on the element with the id app.
 */
import { startApp } from './start'
import './style.css'

startApp(document.querySelector('#app')!)
