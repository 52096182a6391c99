import { accessRightOf, Module } from '../../records/modules'
import { section } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import { sendDocument } from '../documents/sendDocument'
import { describeSalary } from './describeSalary'
import { addMaster, changeMaster, deleteMaster, listMasters, showMaster } from './masters'
import { addSalaryExclusion, deleteSalaryExclusion, listSalaryExclusions } from './salaryExclusions'
import { addSalaryPayment, deleteSalaryPayment, listSalaryPayments } from './salaryPayments'
import { showSalary } from './salaryReport'
import { listWarehouseParts } from './warehouseParts'

const masters = section(Module.Masters)
const salary = section(Module.Salary)
const payroll = section(Module.Masters, Module.Salary)

export const financeRoutes = underAccount([
  get('auto-service-masters', section(Module.Masters, Module.Orders, Module.Salary, Module.Profit), listMasters),
  post('auto-service-masters', section(Module.Masters, Module.Orders), addMaster),
  get('auto-service-masters/:masterId', masters, showMaster),
  put('auto-service-masters/:masterId', masters, changeMaster),
  del('auto-service-masters/:masterId', masters, deleteMaster),
  get('auto-service-masters/:masterId/salary-payments', payroll, listSalaryPayments),
  post('auto-service-masters/:masterId/salary-payments', payroll, addSalaryPayment),
  // The right to delete has a refusal of its own.
  del('auto-service-masters/:masterId/salary-payments/:paymentId', payroll, deleteSalaryPayment),

  get('salary', salary, showSalary),
  get('salary/pdf', salary, sendDocument('pdf', describeSalary)),
  get('salary/exclusions', salary.byAdministrator(), listSalaryExclusions),
  post('salary/exclusions', salary.byAdministrator(), addSalaryExclusion),
  del('salary/exclusions/:exclusionId', salary.byAdministrator(), deleteSalaryExclusion),

  get('warehouse-parts', section(Module.Warehouse).orRight(accessRightOf(Module.Orders)), listWarehouseParts),
])
