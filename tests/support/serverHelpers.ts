// What a test's function may use beside the world when it runs at the servers.
import { execFileSync } from 'node:child_process'

export { bills, repaymentsOf } from '../../sandbox/mall/bills'
export { accounts, openSession, sessions } from '../../sandbox/people/accounts'
export { accountType } from '../../sandbox/routes/app'
export { dropSockets, forgetSockets, openSockets, push } from '../../sandbox/sockets'

/** A file of the projects that the shell for phones makes. */
export const fromTemplate = (template: string, file: string) =>
  execFileSync('tar', ['-xzOf', `node_modules/@capacitor/cli/assets/${template}.tar.gz`, file]).toString()
