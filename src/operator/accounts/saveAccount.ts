import type { Account } from '../../../records/operator'
import type { Reply } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'

/**
 * Stores what was changed about a shop, one request after the other up to the first refusal. Nothing is undone: the next
 * try sends all of them again. `notifyNewOrders` is null where the operator leaves it as it is.
 */
export async function saveAccount(stored: Account, edited: Account, notifyNewOrders: boolean | null): Promise<Reply<unknown>> {
  const path = `api/accounts/${stored.Id}`
  const { Name, Email, Phone, Modules } = edited
  // A colleague may have closed the shop since the editor was opened.
  const IsActive = edited.IsActive === stored.IsActive ? undefined : edited.IsActive
  const isSameGrant = Modules.length === stored.Modules.length && Modules.every((module) => stored.Modules.includes(module))

  const steps = [
    () => apiClient.put(path, { Name, Email, Phone: Phone ?? '', IsActive, IsAdminEmailConfirmed: edited.IsAdminEmailConfirmed ?? false }),
    ...(isSameGrant ? [] : [() => apiClient.put(`${path}/modules`, { Modules })]),
    ...(notifyNewOrders === null ? [] : [() => apiClient.put(`${path}/superadmin-notifications`, { NotifyNewOrders: notifyNewOrders })]),
  ]
  for (const send of steps) {
    const reply = await send()
    if (reply.Errors?.length) return reply
  }
  return {}
}
