import { useRef, useState } from 'react'
import type { AutoServiceClient } from '../../../records/clients'
import { sendWith, useChangeKeys } from '../../core/changeKeys'
import type { Reply } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { clientFormFromClient, emptyClientForm, toClientPayload } from './clientForm'

/** A client who is being added, alone or together with an order or a vehicle. */
export function useNewClient() {
  const path = `${useAccountPath()}/auto-service-clients`
  const [values, onChange] = useState(emptyClientForm)
  /** Set when he is stored and what was to follow has failed. */
  const [storedClient, setStoredClient] = useState<AutoServiceClient | null>(null)
  /** The same at once: a form that was left is sent again as it was last drawn. */
  const latestClient = useRef(storedClient)
  const keys = useChangeKeys()

  /** Stores the client, once however often it is tried, and then does with him what else is wanted. */
  async function create<Content>(goOn: (client: AutoServiceClient) => Promise<Reply<Content>>): Promise<Reply<Content>> {
    const { Errors, Content: client }: Reply<AutoServiceClient> = latestClient.current
      ? { Content: latestClient.current }
      : await apiClient.post<AutoServiceClient>(path, toClientPayload(values))
    if (!client) return { Errors: Errors?.length ? Errors : [translate('Не удалось создать клиента')] }
    latestClient.current = client
    const reply = await sendWith(keys, () => goOn(client))
    if (reply.Errors?.length) {
      setStoredClient(client)
      onChange(clientFormFromClient(client))
    }
    return reply
  }

  return { form: { values, onChange }, storedClient, create }
}
