// What the application form offers to choose from.
import { consumablesTypes, deviceTypes, installMaterials, installPositions } from '../orders/installOrders'
import { mall } from '../server'

const dictionaries = {
  deviceType: deviceTypes,
  installPosition: installPositions,
  installMaterial: installMaterials,
  consumablesType: consumablesTypes,
}
for (const [name, entries] of Object.entries(dictionaries)) {
  // Object.entries gives the keys as strings, so each id is turned back into a number. The lists
  // are built once, at load, and later requests get the same one.
  const list = Object.entries(entries).map(([id, typeName]) => ({ id: Number(id), typeName }))
  mall.get(`/installDictionary/${name}`, () => list)
}
