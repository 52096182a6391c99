import type { BookingRequest, BookingRequestUpdate, ServicePost, ServicePostBody } from '../../records/catalogues'
import type { RecommendationBody, VehicleRecommendation, VinLookupResult } from '../../records/clients'
import type { RegistrationRequest, ResetTokenCheck } from '../../records/identity'
import type { ModuleId, ModuleSetting } from '../../records/modules'
import type { SupportMessage } from '../../records/support'
import { type DefectBody, type DefectToPartBody, type DefectToServiceBody, type InspectionSheet, type OrderDefect, type OrderPhoto, type OrderPlanningEntry, type OrderPlanningUpdate, type PhotoKind, photoKindNames, type WorkOrder } from '../../records/orders'
import { apiClient } from './requests'

/*
 * What more than one screen asks of the back end. A request of a single screen stands in that screen.
 */

export const registerAccount = (registration: RegistrationRequest) => apiClient.post('api/auth/register-account', registration)
export const confirmEmail = (token: string) => apiClient.post<string>('api/auth/confirm-email', { Token: token })
export const resendConfirmation = (email: string) => apiClient.post('api/auth/resend-confirmation', { Email: email })
export const forgotPassword = (email: string) => apiClient.post('api/auth/forgot-password', { Email: email })
export const verifyResetToken = (token: string) => apiClient.post<ResetTokenCheck>('api/auth/verify-reset-token', { Token: token })
export const resetPassword = (token: string, newPassword: string) =>
  apiClient.post('api/auth/reset-password', { Token: token, NewPassword: newPassword })
export const changePassword = (currentPassword: string, newPassword: string) =>
  apiClient.post('api/auth/change-password', { CurrentPassword: currentPassword, NewPassword: newPassword })

export const endSession = (sessionId: string) => apiClient.delete(`api/auth/sessions/${sessionId}`)
export const endOtherSessions = () => apiClient.post('api/auth/sessions/end-others', {})
export const deleteOwnUser = () => apiClient.delete('api/auth/me')
export const registerPushToken = (token: string, platform: string) =>
  apiClient.post('api/push/register', { Token: token, Platform: platform })

/** Screens take `useAccountPath`. */
export const accountPath = (accountId: string) => `api/accounts/${accountId}`

/** With `cascade`, what needs the sub-module is switched off together with it. */
export const setModuleEnabled = (accountId: string, module: ModuleId, enabled: boolean, cascade: boolean) =>
  apiClient.put<ModuleSetting[]>(`${accountPath(accountId)}/module-settings/${module}`, { Enabled: enabled, Cascade: cascade })

export const orderPath = (accountId: string, orderId: string) => `${accountPath(accountId)}/auto-service-orders/${orderId}`

/** The order as the screen has it: one that a colleague has closed since isn't opened again unasked. */
export const setOrderStatus = (accountId: string, { Id, UpdatedAt }: Pick<WorkOrder, 'Id' | 'UpdatedAt'>, status: WorkOrder['Status']) =>
  apiClient.put<Pick<WorkOrder, 'Status' | 'UpdatedAt'>>(`${orderPath(accountId, Id)}/status`, { Status: status, UpdatedAt })
export const applyServiceBundle = (accountId: string, orderId: string, bundleId: string) =>
  apiClient.post<WorkOrder>(`${orderPath(accountId, orderId)}/apply-bundle`, { BundleId: bundleId })

/** `from` and `to` are moments in ISO 8601. */
export const getPlanning = (accountId: string, from: string, to: string) =>
  apiClient.get<OrderPlanningEntry[]>(
    `${accountPath(accountId)}/auto-service-orders/planning?${new URLSearchParams({ from, to })}`,
  )
export const updateOrderPlanning = (accountId: string, orderId: string, planning: OrderPlanningUpdate) =>
  apiClient.put<OrderPlanningEntry>(`${orderPath(accountId, orderId)}/planning`, planning)

export const getInspection = (accountId: string, orderId: string) =>
  apiClient.get<InspectionSheet>(`${orderPath(accountId, orderId)}/inspection`)
export const saveInspection = (accountId: string, orderId: string, inspection: InspectionSheet) =>
  apiClient.put<InspectionSheet>(`${orderPath(accountId, orderId)}/inspection`, inspection)

export const createDefect = (accountId: string, orderId: string, defect: DefectBody) =>
  apiClient.post<OrderDefect>(`${orderPath(accountId, orderId)}/defects`, defect)
export const updateDefect = (accountId: string, orderId: string, defectId: string, defect: DefectBody) =>
  apiClient.put<OrderDefect>(`${orderPath(accountId, orderId)}/defects/${defectId}`, defect)
export const convertDefectToService = (accountId: string, orderId: string, defectId: string, service: DefectToServiceBody) =>
  apiClient.post<OrderDefect>(`${orderPath(accountId, orderId)}/defects/${defectId}/convert-to-service`, service)
export const convertDefectToPart = (accountId: string, orderId: string, defectId: string, part: DefectToPartBody) =>
  apiClient.post<OrderDefect>(`${orderPath(accountId, orderId)}/defects/${defectId}/convert-to-part`, part)
export const defectActPdfPath = (accountId: string, orderId: string) => `${orderPath(accountId, orderId)}/defect-act-pdf`

export const orderPhotosPath = (accountId: string, orderId: string, kind: PhotoKind) =>
  `${orderPath(accountId, orderId)}/photos?kind=${photoKindNames[kind]}`
export const uploadOrderPhoto = (accountId: string, orderId: string, file: File, kind: PhotoKind) =>
  apiClient.postForm<OrderPhoto>(orderPhotosPath(accountId, orderId, kind), formOf({ file }))
export const deleteOrderPhoto = (accountId: string, orderId: string, photoId: string) =>
  apiClient.delete(`${orderPath(accountId, orderId)}/photos/${photoId}`)
/** Where the picture itself is. */
export const orderPhotoUrl = (accountId: string, orderId: string, photoId: string) =>
  `${orderPath(accountId, orderId)}/photos/${photoId}/content`

export const recommendationsPath = (accountId: string, vehicleId: string) =>
  `${accountPath(accountId)}/auto-service-vehicles/${vehicleId}/recommendations`

/** `orderId` is the order in which the recommendation was made. */
export const createRecommendation = (accountId: string, vehicleId: string, recommendation: RecommendationBody, orderId?: string) =>
  apiClient.post<VehicleRecommendation>(
    recommendationsPath(accountId, vehicleId) + (orderId ? `?createdInOrderId=${orderId}` : ''),
    recommendation,
  )
export const completeRecommendation = (accountId: string, vehicleId: string, recommendationId: string, orderId: string | null) =>
  apiClient.post<VehicleRecommendation>(`${recommendationsPath(accountId, vehicleId)}/${recommendationId}/complete`, {
    CompletedInOrderId: orderId,
  })
export const deleteRecommendation = (accountId: string, vehicleId: string, recommendationId: string) =>
  apiClient.delete(`${recommendationsPath(accountId, vehicleId)}/${recommendationId}`)
export const lookupVin = (accountId: string, vin: string) =>
  apiClient.get<VinLookupResult>(`${accountPath(accountId)}/vin-lookup?vin=${encodeURIComponent(vin)}`)

const postsPath = (accountId: string) => `${accountPath(accountId)}/auto-service-posts`

export const createServicePost = (accountId: string, post: ServicePostBody) =>
  apiClient.post<ServicePost>(postsPath(accountId), post)
export const updateServicePost = (accountId: string, postId: string, post: ServicePostBody) =>
  apiClient.put<ServicePost>(`${postsPath(accountId)}/${postId}`, post)
export const deleteServicePost = (accountId: string, postId: string) => apiClient.delete(`${postsPath(accountId)}/${postId}`)

const bookingPath = (accountId: string) => `${accountPath(accountId)}/booking-requests`

export const updateBookingRequest = (accountId: string, requestId: string, change: BookingRequestUpdate) =>
  apiClient.put<BookingRequest>(`${bookingPath(accountId)}/${requestId}`, change)
export const convertBookingRequest = (accountId: string, requestId: string) =>
  apiClient.post<{ OrderId: string }>(`${bookingPath(accountId)}/${requestId}/convert-to-order`, null)

/** The latest messages, the newest last. */
export const supportMessagesPath = (threadId: string) => `api/support/threads/${threadId}/messages?skip=0&take=50`
export const sendSupportMessage = (threadId: string, text: string, files: File[]) =>
  apiClient.postForm<SupportMessage>(`api/support/threads/${threadId}/messages`, formOf({ Body: text, files }))
export const editSupportMessage = (messageId: string, text: string) =>
  apiClient.put<SupportMessage>(`api/support/messages/${messageId}`, { Body: text })
export const getSupportUnreadCount = () => apiClient.get<number>('api/support/unread-count')
/** Nobody is told of a failure: the messages simply stay unread. */
export const markSupportThreadRead = (threadId: string) => apiClient.post(`api/support/threads/${threadId}/read`, {}).catch(() => null)

function formOf(fields: Record<string, string | File | File[]>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) {
    for (const entry of [value].flat()) form.append(name, entry)
  }
  return form
}
