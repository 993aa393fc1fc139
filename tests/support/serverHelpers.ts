// What a test's function may use beside the world when it runs at the servers.
export { bills, repaymentsOf } from '../../sandbox/mall/bills'
export { accounts, openSession, sessions } from '../../sandbox/people/accounts'
export { accountType } from '../../sandbox/routes/app'
export { dropSockets, openSockets, push } from '../../sandbox/sockets'
