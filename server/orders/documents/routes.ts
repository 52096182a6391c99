import { Module } from '../../../records/modules'
import { section } from '../../core/access'
import { underAccount } from '../../core/requests'
import { getDocument } from '../../documents/getDocument'
import { describeAcceptanceAct } from './acceptanceAct'
import { describeCompletionAct } from './completionAct'
import { describeContract } from './contract'
import { describeDefectAct, describeDiagnosticSheet } from './findings'
import { describeInvoice } from './invoice'
import { describeWorkOrder } from './workOrder'

const orders = section(Module.Orders)
const diagnostics = orders.and(Module.Diagnostics)
const defects = orders.and(Module.Defects)

export const orderDocumentsRoutes = underAccount([
  getDocument('auto-service-orders/:orderId/work-order-pdf', orders, 'pdf', describeWorkOrder),
  getDocument('auto-service-orders/:orderId/work-order-docx', orders, 'docx', describeWorkOrder),
  getDocument('auto-service-orders/:orderId/acceptance-act-pdf', orders, 'pdf', describeAcceptanceAct),
  getDocument('auto-service-orders/:orderId/acceptance-act-docx', orders, 'docx', describeAcceptanceAct),
  getDocument('auto-service-orders/:orderId/invoice-pdf', orders, 'pdf', describeInvoice),
  getDocument('auto-service-orders/:orderId/invoice-docx', orders, 'docx', describeInvoice),
  getDocument('auto-service-orders/:orderId/completion-act-pdf', orders, 'pdf', describeCompletionAct),
  getDocument('auto-service-orders/:orderId/completion-act-docx', orders, 'docx', describeCompletionAct),
  getDocument('auto-service-orders/:orderId/contract-pdf', orders, 'pdf', describeContract),
  getDocument('auto-service-orders/:orderId/contract-docx', orders, 'docx', describeContract),
  getDocument('auto-service-orders/:orderId/defect-act-pdf', defects, 'pdf', describeDefectAct),
  getDocument('auto-service-orders/:orderId/diagnostic-sheet-pdf', diagnostics, 'pdf', describeDiagnosticSheet),
])
