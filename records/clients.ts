import Type, { type Static } from 'typebox'
import { day, flag, id, name, oneOf, optional, type Read, required, text, wholeNumber } from './fields'

export const ClientType = { Individual: 0, LegalEntity: 1, IndividualEntrepreneur: 2 } as const
export type ClientType = (typeof ClientType)[keyof typeof ClientType]
export const clientTypeLabels: Record<ClientType, string> = { 0: 'Физ. лицо', 1: 'Юр. лицо', 2: 'ИП' }

export const Gender = { Male: 0, Female: 1 } as const
export type Gender = (typeof Gender)[keyof typeof Gender]

/** A client as it is saved: whole, a field that is left out becomes empty. */
export const clientBody = Type.Object({
  ClientType: oneOf(ClientType),
  /** A company keeps its short, else its full name here. */
  LastName: optional(name),
  FirstName: optional(name),
  MiddleName: optional(name),
  FullNameGenitive: optional(name),
  OrganizationFullName: optional(name),
  OrganizationShortName: optional(name),
  INN: optional(name),
  KPP: optional(name),
  OGRN: optional(name),
  OGRNIP: optional(name),
  DirectorFullName: optional(name),
  DirectorFullNameGenitive: optional(name),
  DirectorPosition: optional(name),
  DirectorPositionGenitive: optional(name),
  DirectorGender: optional(oneOf(Gender)),
  LegalAddress: optional(text),
  ActsOnBasis: optional(text),
  BankName: optional(name),
  AccountNumber: optional(name),
  CorrespondentAccount: optional(name),
  BIK: optional(name),
  IsBudgetOrganization: optional(flag),
  PassportSeries: optional(name),
  PassportNumber: optional(name),
  PassportIssuedBy: optional(text),
  PassportIssuedAt: optional(day),
  PassportDivisionCode: optional(name),
  Phone: optional(name),
  AdditionalPhone: optional(name),
  Notes: optional(text),
  SourceId: optional(id),
})
export type ClientBody = Static<typeof clientBody>

/** A person, a company or a sole proprietor whose vehicles the shop repairs. */
export interface AutoServiceClient extends Omit<Read<typeof clientBody>, 'LastName' | 'FirstName' | 'IsBudgetOrganization'> {
  Id: string
  LastName: string
  FirstName: string
  IsBudgetOrganization: boolean
  CreatedAt: string
  /** In lists alone. */
  Vehicles?: Vehicle[]
}

type NamedClient = Pick<ClientBody, 'ClientType' | 'LastName' | 'FirstName' | 'MiddleName' | 'OrganizationShortName' | 'OrganizationFullName'>

/** What screens and documents call the client. */
export function clientDisplayName(client: NamedClient): string {
  const isCompany = client.ClientType === ClientType.LegalEntity
  const names = isCompany
    ? [client.OrganizationShortName || client.OrganizationFullName]
    : [client.LastName, client.FirstName, client.MiddleName]
  return names.filter(Boolean).join(' ') || '—'
}

/** Make, model and plate, by which a vehicle is known. */
export const vehicleLabel = ({ MakeName, ModelName, LicensePlate }: Pick<Vehicle, 'MakeName' | 'ModelName' | 'LicensePlate'>) =>
  `${MakeName} ${ModelName}${LicensePlate ? ` (${LicensePlate})` : ''}`.trim()

export interface ClientSource {
  Id: string
  Name: string
  IsActive: boolean
}

/** A make or model that the catalogue lacks comes as a name beside a null id. */
export const vehicleBody = Type.Object({
  MakeId: optional(id),
  ModelId: optional(id),
  MakeName: optional(name),
  ModelName: optional(name),
  LicensePlate: optional(name),
  Year: optional(wholeNumber),
  VIN: optional(name),
  Mileage: optional(wholeNumber),
})
export type VehicleBody = Static<typeof vehicleBody>

export interface Vehicle {
  Id: string
  ClientId: string
  MakeId: string
  MakeName: string
  ModelId: string
  ModelName: string
  LicensePlate: string | null
  Year: number | null
  VIN: string | null
  Mileage: number | null
}

export interface VehicleMake {
  Id: string
  Name: string
}
export type VehicleModel = VehicleMake

export interface VinLookupResult {
  Vin: string
  MakeName: string | null
  ModelName: string | null
  Year: number | null
}

export const recommendationBody = Type.Object({ Text: required(text, 'Текст рекомендации обязателен'), DueAtMileage: optional(wholeNumber), DueAt: optional(day) })
export type RecommendationBody = Static<typeof recommendationBody>

export const recommendationCompletion = Type.Object({ CompletedInOrderId: optional(id) })

/** What a vehicle will need at its next visit. */
export interface VehicleRecommendation extends Read<typeof recommendationBody> {
  Id: string
  CreatedAt: string
  CreatedByUserName: string | null
  /** Null while it is open. */
  CompletedAt: string | null
}
