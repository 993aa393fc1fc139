// The tiles of the "mine" tabs. Both servers know them.
import { personalMenu } from '../menus'
import { business, mall } from '../server'

for (const server of [business, mall]) server.post('/myMenu/queryMyUserMenu', ({ account }) => personalMenu(account))
