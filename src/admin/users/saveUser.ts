import type { HeldPosition, HeldRole, UserDetails } from '../../../records/admin'
import { UserRole } from '../../../records/identity'
import type { Reply } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'

/**
 * Stores what was changed about a user, one request after the other up to the first refusal. Nothing is undone: the next
 * try sends all of them again, and takes back what an earlier one may have stored.
 */
export async function saveUser(loaded: UserDetails, tried: UserDetails[], edited: UserDetails): Promise<Reply<unknown>> {
  const path = `api/users/${loaded.Id}`
  /** What may be stored by now, in whole or in part. */
  const known = [loaded, ...tried]
  const { FirstName, LastName, MiddleName } = edited
  // A colleague may have shut him out since the editor was opened.
  const IsActive = known.every((user) => user.IsActive === edited.IsActive) ? undefined : edited.IsActive

  const hasRole = ({ Roles }: UserDetails, { RoleId }: HeldRole) => Roles.some((role) => role.RoleId === RoleId)
  const givenRoles = edited.Roles.filter((role) => !known.every((user) => hasRole(user, role)))
  const takenRoles = new Set(known.flatMap(({ Roles }) => Roles.filter((role) => !hasRole(edited, role)).map(({ RoleId }) => RoleId)))

  const hasPosition = ({ Positions }: UserDetails, { PositionId, IsHead }: HeldPosition) =>
    Positions.some((position) => position.PositionId === PositionId && position.IsHead === IsHead)
  // Whoever becomes or ceases to be the head leaves the position and takes it anew.
  const releasedPositions = new Set(
    known.flatMap(({ Positions }) => Positions.filter((position) => !hasPosition(edited, position)).map(({ PositionId }) => PositionId)),
  )
  const assignedPositions = edited.Positions.filter((position) => !known.every((user) => hasPosition(user, position)))

  const steps = [
    () => apiClient.put(path, { FirstName, LastName, MiddleName: MiddleName ?? '', IsActive }),
    ...(known.every(({ Role }) => Role === edited.Role) ? [] : [() => apiClient.put(`${path}/role`, { Role: UserRole[edited.Role] })]),
    ...givenRoles.map(({ RoleId }) => () => apiClient.post(`${path}/roles`, { RoleId })),
    ...[...takenRoles].map((roleId) => () => apiClient.delete(`${path}/roles/${roleId}`)),
    ...[...releasedPositions].map((positionId) => () => apiClient.delete(`api/positions/${positionId}/users/${loaded.Id}`)),
    ...assignedPositions.map(({ PositionId, IsHead }) => () => apiClient.post(`api/positions/${PositionId}/assign`, { UserId: loaded.Id, IsHead })),
  ]
  for (const send of steps) {
    const reply = await send()
    if (reply.Errors?.length) return reply
  }
  return {}
}
