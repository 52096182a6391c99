import { useState } from 'react'
import type { AutoServiceClient, ClientBody } from '../../../records/clients'
import { type Outcome, outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { clientFormFromClient, emptyClientForm } from './clientForm'
import { useClientForm } from './useClientForm'

/** A client who is being added, alone or together with an order or a vehicle. */
export function useNewClient() {
  const path = `${useAccountPath()}/auto-service-clients`
  const clientForm = useClientForm(emptyClientForm)
  /** Set when he is stored and what was to follow has failed. */
  const [storedClient, setStoredClient] = useState<AutoServiceClient | null>(null)

  /** Stores the client, once however often it is tried, and then does with him what else is wanted. */
  const create = <Content>(goOn: (client: AutoServiceClient) => Promise<Outcome<Content>>) =>
    clientForm.send(async (body) => {
      const { content: client, error } = storedClient ? { content: storedClient, error: '' } : await postClient(path, body)
      if (!client) return { content: null, error: error || translate('Не удалось создать клиента') }
      const outcome = await goOn(client)
      if (outcome.error) {
        setStoredClient(client)
        clientForm.setForm(clientFormFromClient(client))
      }
      return outcome
    })

  return { clientForm, storedClient, create }
}

const postClient = (path: string, body: ClientBody) =>
  outcomeOf(apiClient.post<AutoServiceClient>(path, body), translate('Ошибка сервера. Попробуйте ещё раз.'))
