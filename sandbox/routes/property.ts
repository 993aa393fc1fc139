// Property companies and their cleaners.
import { accounts } from '../accounts'
import { business } from '../server'

business.get('/property/getCleaningInfo', ({ world, query }) => {
  const person = accounts(world).find(({ mobile }) => mobile === query.mobile)
  return person && { name: person.name, sex: 0 }
})
