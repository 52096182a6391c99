import { accessRightOf, Module } from '../../records/modules'
import { section } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import { sendDocument } from '../documents/sendDocument'
import { showCashReport } from './cashReport'
import { addCashOperation, closeShift, deleteCashOperation, listShifts, openShift, showCurrentShift } from './cashShifts'
import { describeCashReport, describeCashWorkbook } from './describeCashReport'
import { describeSalary } from './describeSalary'
import { addMaster, changeMaster, deleteMaster, listMasters, showMaster } from './masters'
import { showProfitReport } from './profitReport'
import { addSalaryExclusion, deleteSalaryExclusion, listSalaryExclusions } from './salaryExclusions'
import { addSalaryPayment, deleteSalaryPayment, listSalaryPayments } from './salaryPayments'
import { showSalary } from './salaryReport'
import { addWarehousePart, deleteWarehousePart, listWarehouseParts, receivePart, writeOffPart } from './warehouseParts'

const masters = section(Module.Masters)
const salary = section(Module.Salary)
const cashDesk = section(Module.CashDesk)
const warehouse = section(Module.Warehouse)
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

  get('cashdesk/current', cashDesk, showCurrentShift),
  get('cashdesk/shifts', cashDesk, listShifts),
  post('cashdesk/shifts/open', cashDesk, openShift),
  post('cashdesk/shifts/:shiftId/close', cashDesk, closeShift),
  post('cashdesk/shifts/:shiftId/transactions', cashDesk, addCashOperation),
  del('cashdesk/shifts/:shiftId/transactions/:transactionId', cashDesk, deleteCashOperation),
  get('cashdesk/report', cashDesk, showCashReport),
  get('cashdesk/report/pdf', cashDesk, sendDocument('pdf', describeCashReport)),
  get('cashdesk/report/xlsx', cashDesk, sendDocument('xlsx', describeCashWorkbook)),

  get('warehouse-parts', warehouse.orRight(accessRightOf(Module.Orders)), listWarehouseParts),
  post('warehouse-parts', warehouse, addWarehousePart),
  post('warehouse-parts/:partId/receive', warehouse, receivePart),
  post('warehouse-parts/:partId/writeoff', warehouse, writeOffPart),
  del('warehouse-parts/:partId', warehouse, deleteWarehousePart),

  get('profit-report', section(Module.Profit), showProfitReport),
])
