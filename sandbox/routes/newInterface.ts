import { business } from '../server'

/** What the labels of floors begin with. */
business.get('/newInterface/getFloorFirstName', () => ['B', 'F', 'M'])
