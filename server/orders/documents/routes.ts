import { Module } from '../../../records/modules'
import { section } from '../../core/access'
import { type FileReply, get, underAccount } from '../../core/requests'
import { sendDocument } from '../../documents/sendDocument'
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
  get<FileReply>('auto-service-orders/:orderId/work-order-pdf', orders, sendDocument('pdf', describeWorkOrder)),
  get<FileReply>('auto-service-orders/:orderId/work-order-docx', orders, sendDocument('docx', describeWorkOrder)),
  get<FileReply>('auto-service-orders/:orderId/acceptance-act-pdf', orders, sendDocument('pdf', describeAcceptanceAct)),
  get<FileReply>('auto-service-orders/:orderId/acceptance-act-docx', orders, sendDocument('docx', describeAcceptanceAct)),
  get<FileReply>('auto-service-orders/:orderId/invoice-pdf', orders, sendDocument('pdf', describeInvoice)),
  get<FileReply>('auto-service-orders/:orderId/invoice-docx', orders, sendDocument('docx', describeInvoice)),
  get<FileReply>('auto-service-orders/:orderId/completion-act-pdf', orders, sendDocument('pdf', describeCompletionAct)),
  get<FileReply>('auto-service-orders/:orderId/completion-act-docx', orders, sendDocument('docx', describeCompletionAct)),
  get<FileReply>('auto-service-orders/:orderId/contract-pdf', orders, sendDocument('pdf', describeContract)),
  get<FileReply>('auto-service-orders/:orderId/contract-docx', orders, sendDocument('docx', describeContract)),
  get<FileReply>('auto-service-orders/:orderId/defect-act-pdf', defects, sendDocument('pdf', describeDefectAct)),
  get<FileReply>('auto-service-orders/:orderId/diagnostic-sheet-pdf', diagnostics, sendDocument('pdf', describeDiagnosticSheet)),
])
