import { business } from '../server'
import { labels } from '../sites'

business.get('/customerManagement/districtLableList', () => labels)
