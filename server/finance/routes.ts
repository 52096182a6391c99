import { accessRightOf, Module } from '../../records/modules'
import { section } from '../core/access'
import { get, post, underAccount } from '../core/requests'
import { addMaster, listMasters } from './masters'
import { listWarehouseParts } from './warehouseParts'

export const financeRoutes = underAccount([
  get('auto-service-masters', section(Module.Masters, Module.Orders, Module.Salary, Module.Profit), listMasters),
  post('auto-service-masters', section(Module.Masters, Module.Orders), addMaster),

  get('warehouse-parts', section(Module.Warehouse).orRight(accessRightOf(Module.Orders)), listWarehouseParts),
])
