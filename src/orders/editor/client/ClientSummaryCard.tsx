import { type AutoServiceClient, clientDisplayName, ClientType } from '../../../../records/clients'
import { translate } from '../../../i18n/translate'
import { InfoCard, InfoRow } from './InfoCard'

export function ClientSummaryCard({ client }: { client: AutoServiceClient }) {
  const isCompany = client.ClientType === ClientType.LegalEntity
  const name = clientDisplayName(client)
  return (
    <InfoCard>
      <InfoRow label={isCompany ? translate('Организация') : translate('ФИО')} value={name} />
      <InfoRow label={translate('Полное')} value={isCompany && client.OrganizationFullName !== name && client.OrganizationFullName} />
      <InfoRow label={translate('ИНН')} value={client.INN} />
      <InfoRow label={translate('Телефон')} value={client.Phone} />
    </InfoCard>
  )
}
