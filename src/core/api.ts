/*
 * Turns requests to the back end into functions that build an address, hand it to `apiClient` and
 * type the reply. Addresses grow in steps, from `accountPath` to `orderPath` to `defectPath`, so a
 * change in one step moves all that stands on it. What is made with `getFrom` or `deleteAt`
 * carries its address builder as `path`, and requests that write to the same address reuse that.
 * Functions whose list address ends in a query share a separate builder without one.
 */
import type { BookingRequest, ServiceBundle, ServiceBundleBody, ServicePost, ServicePostBody } from '../../records/catalogues'
import type { RecommendationBody, VehicleRecommendation, VinLookupResult } from '../../records/clients'
import type { RegistrationRequest, ResetTokenCheck, UserSession } from '../../records/identity'
import type { ModuleId, ModuleSetting } from '../../records/modules'
import type { AccountUsageDashboard, ActiveUserOfDay, ActivityLogEntry, DemoRequest, DemoRequestBody, SuperadminNotificationSettings } from '../../records/operator'
import {
  type DefectBody,
  type DefectToPartBody,
  type DefectToServiceBody,
  type InspectionSheet,
  type OrderDefect,
  type OrderPhoto,
  type OrderPlanningEntry,
  type OrderPlanningUpdate,
  type OrderStatus,
  type OrderStatusUpdate,
  type PhotoKind,
  photoKindNames,
  type WorkOrder,
} from '../../records/orders'
import type { SupportNotificationSettings } from '../../records/settings'
import type { SupportMessage, SupportThread } from '../../records/support'
import { accountPath } from './accountPath'
import { apiClient, type PathTo } from './requests'

// What screens ask of the back end, by subject. A request that only one screen knows may stand there.

/** Hooks that load or delete by a path take that of the request: `useLoaded(getSessions.path(), …)`. */
const getFrom = <Given extends unknown[], Content>(path: (...given: Given) => PathTo<Content>) =>
  Object.assign((...given: Given) => apiClient.get(path(...given)), { path })
/**
 * The builder's parameters become those of the deletion. One that other requests need as well,
 * such as `defectPath`, can be passed in as it stands.
 */
const deleteAt = <Given extends unknown[]>(path: (...given: Given) => string) =>
  Object.assign((...given: Given) => apiClient.delete(path(...given)), { path })

// Sign-in, registration and the user's own account

export const registerAccount = (registration: RegistrationRequest) => apiClient.post('api/auth/register-account', registration)
export const confirmEmail = (token: string) => apiClient.post<string>('api/auth/confirm-email', { Token: token })
/**
 * The address goes in the body, so it needs no escaping and doesn't appear in the URL.
 */
export const resendConfirmation = (email: string) => apiClient.post('api/auth/resend-confirmation', { Email: email })
export const forgotPassword = (email: string) => apiClient.post('api/auth/forgot-password', { Email: email })
export const verifyResetToken = (token: string) => apiClient.ask<ResetTokenCheck>('api/auth/verify-reset-token', { Token: token })
export const resetPassword = (token: string, password: string) => apiClient.post('api/auth/reset-password', { Token: token, NewPassword: password })
/**
 * Both parameters are strings, so the compiler doesn't notice when they are swapped: the current
 * password comes first.
 */
export const changePassword = (current: string, chosen: string) =>
  apiClient.post('api/auth/change-password', { CurrentPassword: current, NewPassword: chosen })
/**
 * The return type of the builder is what types the reply: `getFrom` infers `Content` from
 * `PathTo<UserSession[]>`, while the value itself is a plain string.
 */
export const getSessions = getFrom((): PathTo<UserSession[]> => 'api/auth/sessions')
export const endSession = deleteAt((sessionId: string) => `api/auth/sessions/${sessionId}`)
export const endOtherSessions = () => apiClient.post('api/auth/sessions/end-others', {})
export const deleteOwnUser = deleteAt(() => 'api/auth/me')

// Modules of an account

export const getModuleSettings = getFrom((accountId: string): PathTo<ModuleSetting[]> => `${accountPath(accountId)}/module-settings`)
/** With `cascade` what needs the module is switched off, too. */
export const setModuleEnabled = (accountId: string, module: ModuleId, enabled: boolean, cascade: boolean) =>
  apiClient.put<ModuleSetting[]>(`${getModuleSettings.path(accountId)}/${module}`, { Enabled: enabled, Cascade: cascade })

// Work orders and vehicles of an account

export const orderPath = (accountId: string, orderId: string) => `${accountPath(accountId)}/auto-service-orders/${orderId}`
/** Sends along which state of the order the screen has shown: one that a colleague has closed since isn't opened again by accident. */
export const setOrderStatus = (accountId: string, { Id, UpdatedAt }: Pick<WorkOrder, 'Id' | 'UpdatedAt'>, status: OrderStatus) =>
  apiClient.put<OrderStatusUpdate>(`${orderPath(accountId, Id)}/status`, { Status: status, UpdatedAt })
/**
 * `URLSearchParams` escapes both ends of the period, so they may hold a time: `10:00` becomes
 * `10%3A00`.
 */
export const getPlanning = getFrom(
  (accountId: string, from: string, to: string): PathTo<OrderPlanningEntry[]> =>
    `${accountPath(accountId)}/auto-service-orders/planning?${new URLSearchParams({ from, to })}`,
)
export const updateOrderPlanning = (accountId: string, orderId: string, planning: OrderPlanningUpdate) =>
  apiClient.put<OrderPlanningEntry>(`${orderPath(accountId, orderId)}/planning`, planning)
export const getInspection = getFrom((accountId: string, orderId: string): PathTo<InspectionSheet> => `${orderPath(accountId, orderId)}/inspection`)
/**
 * Puts the whole sheet to the address it was loaded from, not just the lines that were changed.
 */
export const saveInspection = (accountId: string, orderId: string, sheet: InspectionSheet) =>
  apiClient.put<InspectionSheet>(getInspection.path(accountId, orderId), sheet)

export const getDefects = getFrom((accountId: string, orderId: string): PathTo<OrderDefect[]> => `${orderPath(accountId, orderId)}/defects`)
export const createDefect = (accountId: string, orderId: string, defect: DefectBody) =>
  apiClient.post<OrderDefect>(getDefects.path(accountId, orderId), defect)
/**
 * `deleteDefect` takes its parameters from here, so a new order of them changes its callers, too.
 * As all three are strings, the compiler wouldn't tell.
 */
const defectPath = (accountId: string, orderId: string, defectId: string) => `${getDefects.path(accountId, orderId)}/${defectId}`
export const updateDefect = (accountId: string, orderId: string, defectId: string, defect: DefectBody) =>
  apiClient.put<OrderDefect>(defectPath(accountId, orderId, defectId), defect)
export const deleteDefect = deleteAt(defectPath)
/**
 * The reply is typed as the defect, not the work order: a screen that also shows the order's lines
 * doesn't get them from here.
 */
export const convertDefectToService = (accountId: string, orderId: string, defectId: string, values: DefectToServiceBody) =>
  apiClient.post<OrderDefect>(`${defectPath(accountId, orderId, defectId)}/convert-to-service`, values)
export const convertDefectToPart = (accountId: string, orderId: string, defectId: string, values: DefectToPartBody) =>
  apiClient.post<OrderDefect>(`${defectPath(accountId, orderId, defectId)}/convert-to-part`, values)
/**
 * Only an address, and nothing is sent: `downloadDocument` and `printDocument` take such a path
 * and fetch it themselves.
 */
export const defectActPdfPath = (accountId: string, orderId: string) => `${orderPath(accountId, orderId)}/defect-act-pdf`

/**
 * Unlike the conversions of a defect, this one replies with the whole work order.
 */
export const applyServiceBundle = (accountId: string, orderId: string, bundleId: string) =>
  apiClient.post<WorkOrder>(`${orderPath(accountId, orderId)}/apply-bundle`, { BundleId: bundleId })

/**
 * Kept free of a query, because a photo's id is appended to it. `getOrderPhotos.path` may end in
 * `?kind=defect`, where nothing can follow.
 */
const photosPath = (accountId: string, orderId: string) => `${orderPath(accountId, orderId)}/photos`
/** Without a kind those of all kinds. */
export const getOrderPhotos = getFrom(
  (accountId: string, orderId: string, kind: PhotoKind | null): PathTo<OrderPhoto[]> =>
    photosPath(accountId, orderId) + (kind === null ? '' : `?kind=${photoKindNames[kind]}`),
)
/**
 * The kind travels in the address and not in the form: a photo of a defect is posted to
 * `…/photos?kind=defect`, the same address that lists them.
 */
export function uploadOrderPhoto(accountId: string, orderId: string, file: File, kind: PhotoKind) {
  const form = new FormData()
  // The field is called `file` here, but `files` in a support message.
  form.append('file', file)
  return apiClient.postForm<OrderPhoto>(getOrderPhotos.path(accountId, orderId, kind), form)
}
export const deleteOrderPhoto = deleteAt((accountId: string, orderId: string, photoId: string) => `${photosPath(accountId, orderId)}/${photoId}`)
/**
 * Has no slash in front, like the other paths here. `apiClient` sends requests with one, but an
 * element that is given this path resolves it against the document's base address.
 */
export const orderPhotoUrl = (accountId: string, orderId: string, photoId: string) => `${photosPath(accountId, orderId)}/${photoId}/content`

/**
 * Shared by reading, creating, completing and deleting, each of which appends its own ending.
 */
const recommendationsPath = (accountId: string, vehicleId: string) => `${accountPath(accountId)}/auto-service-vehicles/${vehicleId}/recommendations`
/**
 * `activeOnly` is written out in either case, so the full list is asked for with
 * `?activeOnly=false`, not by leaving the parameter out.
 */
export const getRecommendations = getFrom(
  (accountId: string, vehicleId: string, activeOnly: boolean): PathTo<VehicleRecommendation[]> =>
    `${recommendationsPath(accountId, vehicleId)}?activeOnly=${activeOnly}`,
)
/** In a work order it keeps that order's id. */
export const createRecommendation = (accountId: string, vehicleId: string, recommendation: RecommendationBody, orderId?: string) =>
  apiClient.post<VehicleRecommendation>(recommendationsPath(accountId, vehicleId) + (orderId ? `?createdInOrderId=${orderId}` : ''), recommendation)
/**
 * Without an order the field is sent as null: an undefined one would vanish from the JSON.
 * `createRecommendation` differs, as it names the order in the address and leaves the parameter
 * out when there is none.
 */
export const completeRecommendation = (accountId: string, vehicleId: string, recommendationId: string, orderId?: string) =>
  apiClient.post<VehicleRecommendation>(`${recommendationsPath(accountId, vehicleId)}/${recommendationId}/complete`, { CompletedInOrderId: orderId ?? null })
export const deleteRecommendation = deleteAt(
  (accountId: string, vehicleId: string, recommendationId: string) => `${recommendationsPath(accountId, vehicleId)}/${recommendationId}`,
)
/**
 * What is typed may hold anything, so it is escaped: a Cyrillic `Х&?` becomes `%D0%A5%26%3F`,
 * while a bare `&` would end the parameter. This is a plain function without `path`, so a hook
 * that loads by a path can't take it.
 */
export const lookupVin = (accountId: string, vin: string) =>
  apiClient.get<VinLookupResult>(`${accountPath(accountId)}/vin-lookup?vin=${encodeURIComponent(vin)}`)

// Catalogues and bookings of an account

export const listServicePosts = getFrom((accountId: string): PathTo<ServicePost[]> => `${accountPath(accountId)}/auto-service-posts`)
/**
 * A new post goes to the address of the list; changing or deleting one appends its id to that.
 */
export const createServicePost = (accountId: string, post: ServicePostBody) => apiClient.post<ServicePost>(listServicePosts.path(accountId), post)
export const updateServicePost = (accountId: string, postId: string, post: ServicePostBody) =>
  apiClient.put<ServicePost>(`${listServicePosts.path(accountId)}/${postId}`, post)
export const deleteServicePost = deleteAt((accountId: string, postId: string) => `${listServicePosts.path(accountId)}/${postId}`)

/**
 * The doubled `service` belongs to the address. The functions below build on this path, so it is
 * spelt only once.
 */
export const getServiceBundles = getFrom((accountId: string): PathTo<ServiceBundle[]> => `${accountPath(accountId)}/auto-service-service-bundles`)
export const createServiceBundle = (accountId: string, bundle: ServiceBundleBody) =>
  apiClient.post<ServiceBundle>(getServiceBundles.path(accountId), bundle)
export const updateServiceBundle = (accountId: string, bundleId: string, bundle: ServiceBundleBody) =>
  apiClient.put<ServiceBundle>(`${getServiceBundles.path(accountId)}/${bundleId}`, bundle)
export const deleteServiceBundle = deleteAt((accountId: string, bundleId: string) => `${getServiceBundles.path(accountId)}/${bundleId}`)

export const getBookingRequests = getFrom((accountId: string): PathTo<BookingRequest[]> => `${accountPath(accountId)}/booking-requests`)
/**
 * The type asks for the status and the notes, but an object with more fields, held in a variable,
 * compiles as well and is passed on whole.
 */
export const updateBookingRequest = (accountId: string, requestId: string, change: Pick<BookingRequest, 'Status' | 'Notes'>) =>
  apiClient.put<BookingRequest>(`${getBookingRequests.path(accountId)}/${requestId}`, change)
/**
 * The address says everything, so the body is null. The reply is typed to hold just the id of the
 * order, which has to be loaded by it.
 */
export const convertBookingRequest = (accountId: string, requestId: string) =>
  apiClient.post<{ OrderId: string }>(`${getBookingRequests.path(accountId)}/${requestId}/convert-to-order`, null)

// The service's operator, and support

export const createDemoRequest = (request: DemoRequestBody) => apiClient.post('api/leads/demo-request', request)
export const getDemoRequests = getFrom((): PathTo<DemoRequest[]> => 'api/leads/demo-requests')
/**
 * Names the wanted state instead of switching it over, so a repeated request asks for the same
 * thing. The value stands in the address, and the body is the JSON text `null`.
 */
export const setDemoRequestProcessed = (requestId: string, value: boolean) =>
  apiClient.post<DemoRequest>(`api/leads/demo-requests/${requestId}/processed?value=${value}`, null)
export const deleteDemoRequest = deleteAt((requestId: string) => `api/leads/demo-requests/${requestId}`)

export const getSuperadminNotifications = getFrom(
  (accountId: string): PathTo<SuperadminNotificationSettings> => `${accountPath(accountId)}/superadmin-notifications`,
)
export const updateSuperadminNotifications = (accountId: string, settings: SuperadminNotificationSettings) =>
  apiClient.put<SuperadminNotificationSettings>(getSuperadminNotifications.path(accountId), settings)

/**
 * Doesn't build on `accountPath`: here `superadmin` comes before `accounts`, so a change there
 * leaves this address as it is.
 */
const dashboardPath = (accountId: string) => `api/superadmin/accounts/${accountId}/dashboard`
export const getAccountDashboard = getFrom(
  (accountId: string, from: string, to: string): PathTo<AccountUsageDashboard> => `${dashboardPath(accountId)}?${new URLSearchParams({ from, to })}`,
)
/**
 * The reply wraps its list in an object with `Users`, whereas the lists above come as plain
 * arrays.
 */
export const getAccountActiveUsers = getFrom(
  (accountId: string, date: string): PathTo<{ Users: ActiveUserOfDay[] }> => `${dashboardPath(accountId)}/active-users?${new URLSearchParams({ date })}`,
)
/** What is "" doesn't narrow the log. */
export const getActivityLog = getFrom(
  (filter: Record<string, string>): PathTo<ActivityLogEntry[]> => `api/activity-log?${new URLSearchParams(Object.entries(filter).filter(([, value]) => value !== ''))}`,
)

export const getMySupportThread = getFrom((): PathTo<SupportThread> => 'api/support/my-thread')
export const getSupportThreads = getFrom((): PathTo<SupportThread[]> => 'api/support/threads')
/**
 * Sending posts to this bare address; reading adds `skip` and `take` to it.
 */
const messagesPath = (threadId: string) => `api/support/threads/${threadId}/messages`
/** The latest, the newest last. */
export const getSupportMessages = getFrom((threadId: string): PathTo<SupportMessage[]> => `${messagesPath(threadId)}?skip=0&take=50`)
/**
 * Text and files go in one form, so that they make a single request. The text is sent even if it
 * is empty.
 */
export function sendSupportMessage(threadId: string, text: string, files: File[]) {
  const form = new FormData()
  form.append('Body', text)
  // `append` adds a value under the same name for each file, where `set` would keep only the last.
  // Without files the field is missing altogether.
  for (const file of files) form.append('files', file)
  return apiClient.postForm<SupportMessage>(messagesPath(threadId), form)
}
/**
 * A message is addressed by its own id, without its thread. Only the text can be changed this way.
 */
export const editSupportMessage = (messageId: string, text: string) => apiClient.put<SupportMessage>(`api/support/messages/${messageId}`, { Body: text })
/** Nobody is told of a failure: the messages simply stay unread. */
export const markSupportThreadRead = (threadId: string) => apiClient.ask(`api/support/threads/${threadId}/read`, {}).catch(() => null)
/**
 * The content is a bare number, so with nothing unread it is 0: falsy, but not missing.
 */
export const getSupportUnreadCount = getFrom((): PathTo<number> => 'api/support/unread-count')

export const getSupportNotificationSettings = getFrom((): PathTo<SupportNotificationSettings> => 'api/support/notification-settings')
export const saveSupportNotificationSettings = (settings: SupportNotificationSettings) =>
  apiClient.put<SupportNotificationSettings>(getSupportNotificationSettings.path(), settings)
/**
 * Uses `ask` as `markSupportThreadRead` does, but catches nothing: a rejection reaches the caller.
 */
export const registerPushToken = (deviceToken: string, platform: string) =>
  apiClient.ask('api/push/register', { Token: deviceToken, Platform: platform })
