import type {
  CashOperation,
  CashReport,
  CashShift,
  Master,
  ProfitMasterWork,
  ProfitPartLine,
  ProfitReport,
  ProfitServiceLine,
  SalaryAccrualLine,
  SalaryExclusion,
  SalaryPayment,
  SalaryReport,
  WarehousePart,
} from '../../records/finance'
import { accessRightOf, Module } from '../../records/modules'
import { section } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import { getDocument } from '../documents/getDocument'
import { showCashReport } from './cashReport'
import { addCashOperation, closeShift, deleteCashOperation, listShifts, openShift, showCurrentShift } from './cashShifts'
import { describeCashReport, describeCashWorkbook } from './describeCashReport'
import { describeSalary } from './describeSalary'
import { addMaster, changeMaster, deleteMaster, listMasters, showMaster } from './masters'
import { listMasterWorks, listProfitParts, listProfitServices, showProfitReport } from './profitReport'
import { addSalaryExclusion, deleteSalaryExclusion, listSalaryExclusions } from './salaryExclusions'
import { addSalaryPayment, deleteSalaryPayment, listSalaryPayments } from './salaryPayments'
import { listAccruals, showSalary } from './salaryReport'
import { addWarehousePart, deleteWarehousePart, listWarehouseParts, receivePart, showWarehousePart, writeOffPart } from './warehouseParts'

const masters = section(Module.Masters)
const salary = section(Module.Salary)
const cashDesk = section(Module.CashDesk)
const warehouse = section(Module.Warehouse)
const payroll = section(Module.Masters, Module.Salary)

export const financeRoutes = underAccount([
  get<Master[]>('auto-service-masters', section(Module.Masters, Module.Orders, Module.Salary, Module.Profit), listMasters),
  post<Master>('auto-service-masters', section(Module.Masters, Module.Orders), addMaster),
  get<Master>('auto-service-masters/:masterId', masters, showMaster),
  put<Master>('auto-service-masters/:masterId', masters, changeMaster),
  del('auto-service-masters/:masterId', masters, deleteMaster),
  get<SalaryPayment[]>('auto-service-masters/:masterId/salary-payments', payroll, listSalaryPayments),
  post<SalaryPayment>('auto-service-masters/:masterId/salary-payments', payroll, addSalaryPayment),
  // The right to delete has a refusal of its own.
  del('auto-service-masters/:masterId/salary-payments/:paymentId', payroll, deleteSalaryPayment),

  get<SalaryReport>('salary', salary, showSalary, { isReport: true }),
  get<SalaryAccrualLine[]>('salary/lines', salary, listAccruals, { isReport: true }),
  getDocument('salary/pdf', salary, 'pdf', describeSalary),
  get<SalaryExclusion[]>('salary/exclusions', salary.byAdministrator(), listSalaryExclusions),
  post<SalaryExclusion>('salary/exclusions', salary.byAdministrator(), addSalaryExclusion),
  del('salary/exclusions/:exclusionId', salary.byAdministrator(), deleteSalaryExclusion),

  get<CashShift | null>('cashdesk/current', cashDesk, showCurrentShift),
  get<CashShift[]>('cashdesk/shifts', cashDesk, listShifts),
  post<CashShift>('cashdesk/shifts/open', cashDesk, openShift),
  post<CashShift>('cashdesk/shifts/:shiftId/close', cashDesk, closeShift),
  post<CashOperation>('cashdesk/shifts/:shiftId/transactions', cashDesk, addCashOperation),
  del('cashdesk/shifts/:shiftId/transactions/:transactionId', cashDesk, deleteCashOperation),
  get<CashReport>('cashdesk/report', cashDesk, showCashReport, { isReport: true }),
  getDocument('cashdesk/report/pdf', cashDesk, 'pdf', describeCashReport),
  getDocument('cashdesk/report/xlsx', cashDesk, 'xlsx', describeCashWorkbook),

  get<WarehousePart[]>('warehouse-parts', warehouse.orRight(accessRightOf(Module.Orders)), listWarehouseParts),
  post<WarehousePart>('warehouse-parts', warehouse, addWarehousePart),
  get<WarehousePart>('warehouse-parts/:partId', warehouse, showWarehousePart),
  post<WarehousePart>('warehouse-parts/:partId/receive', warehouse, receivePart),
  post<WarehousePart>('warehouse-parts/:partId/writeoff', warehouse, writeOffPart),
  del('warehouse-parts/:partId', warehouse, deleteWarehousePart),

  get<ProfitReport>('profit-report', section(Module.Profit), showProfitReport, { isReport: true }),
  get<ProfitPartLine[]>('profit-report/parts', section(Module.Profit), listProfitParts, { isReport: true }),
  get<ProfitServiceLine[]>('profit-report/services', section(Module.Profit), listProfitServices, { isReport: true }),
  get<ProfitMasterWork[]>('profit-report/master-works', section(Module.Profit), listMasterWorks, { isReport: true }),
])
