import type { UserDetails } from '../../../records/admin'
import { UserRole } from '../../../records/identity'
import type { Reply } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'

/**
 * Stores what was changed about a user, one request after the other up to the first refusal. Nothing is undone: the next
 * try sends all of them again.
 */
export async function saveUser(stored: UserDetails, edited: UserDetails): Promise<Reply<unknown>> {
  const path = `api/users/${stored.Id}`
  const { FirstName, LastName, MiddleName } = edited
  // A colleague may have shut him out since the editor was opened.
  const IsActive = edited.IsActive === stored.IsActive ? undefined : edited.IsActive

  const isIn = (roles: UserDetails['Roles'], id: string) => roles.some(({ RoleId }) => RoleId === id)
  const givenRoles = edited.Roles.filter(({ RoleId }) => !isIn(stored.Roles, RoleId))
  const takenRoles = stored.Roles.filter(({ RoleId }) => !isIn(edited.Roles, RoleId))

  const isAmong = (positions: UserDetails['Positions'], wanted: UserDetails['Positions'][number]) =>
    positions.some(({ PositionId, IsHead }) => PositionId === wanted.PositionId && IsHead === wanted.IsHead)
  // Whoever becomes or ceases to be the head leaves the position and takes it anew.
  const releasedPositions = stored.Positions.filter((position) => !isAmong(edited.Positions, position))
  const assignedPositions = edited.Positions.filter((position) => !isAmong(stored.Positions, position))

  const steps = [
    () => apiClient.put(path, { FirstName, LastName, MiddleName: MiddleName ?? '', IsActive }),
    ...(edited.Role === stored.Role ? [] : [() => apiClient.put(`${path}/role`, { Role: UserRole[edited.Role] })]),
    ...givenRoles.map(({ RoleId }) => () => apiClient.post(`${path}/roles`, { RoleId })),
    ...takenRoles.map(({ RoleId }) => () => apiClient.delete(`${path}/roles/${RoleId}`)),
    ...releasedPositions.map(({ PositionId }) => () => apiClient.delete(`api/positions/${PositionId}/users/${stored.Id}`)),
    ...assignedPositions.map(({ PositionId, IsHead }) => () => apiClient.post(`api/positions/${PositionId}/assign`, { UserId: stored.Id, IsHead })),
  ]
  for (const send of steps) {
    const reply = await send()
    if (reply.Errors?.length) return reply
  }
  return {}
}
