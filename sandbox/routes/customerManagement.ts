import { business } from '../server'
import { labels } from '../sites/sites'

business.get('/customerManagement/districtLableList', () => labels)
