// Where devices hang.
import { business } from '../server'
import { selectDistricts } from './siteSurvey'

business.post('/maintain/selectDistricts', selectDistricts)
