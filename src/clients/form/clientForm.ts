import { type AutoServiceClient, type ClientBody, ClientType, type Gender } from '../../../records/clients'
import { mergeChanges } from '../../core/mergeChanges'

export interface PassportFormValues {
  series: string
  number: string
  issuedBy: string
  /** "YYYY-MM-DD" */
  issuedAt: string
  divisionCode: string
}

export interface PersonNameValues {
  lastName: string
  firstName: string
  middleName: string
  /** Stored with one of the first two alone, as somebody who has booked online: the other may go on missing. */
  hasOneName?: boolean
}

export interface IndividualFormValues extends PersonNameValues {
  passport: PassportFormValues
}

/** What companies and sole proprietors have in common. */
export interface BusinessValues {
  inn: string
  legalAddress: string
  actsOnBasis: string
  bankName: string
  accountNumber: string
  correspondentAccount: string
  bik: string
}

export interface LegalEntityFormValues extends BusinessValues {
  organizationFullName: string
  organizationShortName: string
  ogrn: string
  kpp: string
  directorFullName: string
  directorFullNameGenitive: string
  directorPosition: string
  directorPositionGenitive: string
  directorGender: Gender | null
  isBudgetOrganization: boolean
}

export interface IndividualEntrepreneurFormValues extends PersonNameValues, BusinessValues {
  fullNameGenitive: string
  ogrnip: string
}

export interface ClientCommonFormValues {
  phone: string
  additionalPhone: string
  sourceId: string
  notes: string
}

/** One form for each type of client: what was typed stays while the user tries another type. Only the active one is sent. */
export interface ClientFormSet {
  activeType: ClientType
  individual: IndividualFormValues
  legal: LegalEntityFormValues
  ie: IndividualEntrepreneurFormValues
  common: ClientCommonFormValues
}

const emptyPassportForm: PassportFormValues = { series: '', number: '', issuedBy: '', issuedAt: '', divisionCode: '' }

const emptyIndividualForm: IndividualFormValues = { lastName: '', firstName: '', middleName: '', passport: emptyPassportForm }

const emptyBusiness = { inn: '', legalAddress: '', bankName: '', accountNumber: '', correspondentAccount: '', bik: '' }

const emptyLegalEntityForm: LegalEntityFormValues = {
  ...emptyBusiness,
  actsOnBasis: 'устава',
  organizationFullName: '',
  organizationShortName: '',
  ogrn: '',
  kpp: '',
  directorFullName: '',
  directorFullNameGenitive: '',
  directorPosition: 'Генеральный директор',
  directorPositionGenitive: 'Генерального директора',
  directorGender: null,
  isBudgetOrganization: false,
}

const emptyIndividualEntrepreneurForm: IndividualEntrepreneurFormValues = {
  ...emptyBusiness,
  actsOnBasis: 'свидетельства о государственной регистрации',
  lastName: '',
  firstName: '',
  middleName: '',
  fullNameGenitive: '',
  ogrnip: '',
}

const emptyClientCommonForm: ClientCommonFormValues = { phone: '', additionalPhone: '', sourceId: '', notes: '' }

export const emptyClientForm: ClientFormSet = {
  activeType: ClientType.Individual,
  individual: emptyIndividualForm,
  legal: emptyLegalEntityForm,
  ie: emptyIndividualEntrepreneurForm,
  common: emptyClientCommonForm,
}

// A stored client in the forms

/** Fills the forms of all types, so that the type can be corrected without typing the name again. */
export const clientFormFromClient = (client: AutoServiceClient): ClientFormSet => ({
  activeType: client.ClientType,
  individual: individualFormFromClient(client),
  legal: legalEntityFormFromClient(client),
  ie: individualEntrepreneurFormFromClient(client),
  common: clientCommonFormFromClient(client),
})

const individualFormFromClient = (client: AutoServiceClient): IndividualFormValues => ({
  ...personNameFromClient(client),
  passport: passportFormFromClient(client),
})

const personNameFromClient = (client: AutoServiceClient): PersonNameValues => ({
  lastName: client.LastName,
  firstName: client.FirstName,
  middleName: client.MiddleName ?? '',
  hasOneName: !client.LastName || !client.FirstName,
})

const passportFormFromClient = (client: AutoServiceClient): PassportFormValues => ({
  series: client.PassportSeries ?? '',
  number: client.PassportNumber ?? '',
  issuedBy: client.PassportIssuedBy ?? '',
  issuedAt: client.PassportIssuedAt ?? '',
  divisionCode: client.PassportDivisionCode ?? '',
})

const legalEntityFormFromClient = (client: AutoServiceClient): LegalEntityFormValues => ({
  ...businessFromClient(client, emptyLegalEntityForm),
  organizationFullName: client.OrganizationFullName ?? '',
  organizationShortName: client.OrganizationShortName ?? '',
  ogrn: client.OGRN ?? '',
  kpp: client.KPP ?? '',
  directorFullName: client.DirectorFullName ?? '',
  directorFullNameGenitive: client.DirectorFullNameGenitive ?? '',
  directorPosition: client.DirectorPosition ?? emptyLegalEntityForm.directorPosition,
  directorPositionGenitive: client.DirectorPositionGenitive ?? emptyLegalEntityForm.directorPositionGenitive,
  directorGender: client.DirectorGender,
  isBudgetOrganization: client.IsBudgetOrganization,
})

const individualEntrepreneurFormFromClient = (client: AutoServiceClient): IndividualEntrepreneurFormValues => ({
  ...personNameFromClient(client),
  ...businessFromClient(client, emptyIndividualEntrepreneurForm),
  fullNameGenitive: client.FullNameGenitive ?? '',
  ogrnip: client.OGRNIP ?? '',
})

const businessFromClient = (client: AutoServiceClient, { actsOnBasis }: BusinessValues): BusinessValues => ({
  inn: client.INN ?? '',
  legalAddress: client.LegalAddress ?? '',
  actsOnBasis: client.ActsOnBasis ?? actsOnBasis,
  bankName: client.BankName ?? '',
  accountNumber: client.AccountNumber ?? '',
  correspondentAccount: client.CorrespondentAccount ?? '',
  bik: client.BIK ?? '',
})

const clientCommonFormFromClient = (client: AutoServiceClient): ClientCommonFormValues => ({
  phone: client.Phone ?? '',
  additionalPhone: client.AdditionalPhone ?? '',
  sourceId: client.SourceId ?? '',
  notes: client.Notes ?? '',
})

/** Whoever has chosen a type of his own has filled in its form as well. Otherwise the type is that which is stored by now. */
export function mergeClientForms(edited: ClientFormSet, known: ClientFormSet[], stored: ClientFormSet) {
  const hasOwnType = stored.activeType !== edited.activeType && known.some(({ activeType }) => activeType !== edited.activeType)
  return mergeChanges(edited, known, stored, hasOwnType ? [['activeType', 'individual', 'legal', 'ie']] : [])
}

// The forms in a request

/** The client as the active form describes him. The server replaces the whole record: what is left out becomes empty. */
export function toClientPayload({ activeType, individual, legal, ie, common }: ClientFormSet): ClientBody {
  const shared = {
    ClientType: activeType,
    Phone: trimOrNull(common.phone),
    AdditionalPhone: trimOrNull(common.additionalPhone),
    Notes: trimOrNull(common.notes),
    SourceId: common.sourceId || null,
  }
  if (activeType === ClientType.Individual) return { ...shared, ...toPersonName(individual), ...toPassportPayload(individual.passport) }
  if (activeType === ClientType.LegalEntity) return { ...shared, ...toLegalEntityPayload(legal) }
  return { ...shared, ...toIndividualEntrepreneurPayload(ie) }
}

const trimOrNull = (text: string) => text.trim() || null

const toPersonName = ({ lastName, firstName, middleName }: PersonNameValues) => ({
  LastName: lastName.trim(),
  FirstName: firstName.trim(),
  MiddleName: trimOrNull(middleName),
})

const toPassportPayload = ({ series, number, issuedBy, issuedAt, divisionCode }: PassportFormValues) => ({
  PassportSeries: series.trim() || undefined,
  PassportNumber: number.trim() || undefined,
  PassportIssuedBy: issuedBy.trim() || undefined,
  PassportIssuedAt: issuedAt || null,
  PassportDivisionCode: divisionCode.trim() || undefined,
})

function toLegalEntityPayload(legal: LegalEntityFormValues) {
  const fullName = trimOrNull(legal.organizationFullName)
  const shortName = trimOrNull(legal.organizationShortName)
  return {
    LastName: shortName ?? fullName ?? '—',
    FirstName: '—',
    OrganizationFullName: fullName,
    OrganizationShortName: shortName,
    KPP: trimOrNull(legal.kpp),
    OGRN: trimOrNull(legal.ogrn),
    DirectorFullName: trimOrNull(legal.directorFullName),
    DirectorFullNameGenitive: trimOrNull(legal.directorFullNameGenitive),
    DirectorPosition: trimOrNull(legal.directorPosition),
    DirectorPositionGenitive: trimOrNull(legal.directorPositionGenitive),
    DirectorGender: legal.directorGender,
    IsBudgetOrganization: legal.isBudgetOrganization,
    ...toBusinessPayload(legal),
  }
}

const toIndividualEntrepreneurPayload = (ie: IndividualEntrepreneurFormValues) => ({
  ...toPersonName(ie),
  FullNameGenitive: trimOrNull(ie.fullNameGenitive),
  OGRNIP: trimOrNull(ie.ogrnip),
  ...toBusinessPayload(ie),
})

const toBusinessPayload = (form: BusinessValues) => ({
  INN: trimOrNull(form.inn),
  LegalAddress: trimOrNull(form.legalAddress),
  ActsOnBasis: trimOrNull(form.actsOnBasis),
  BankName: trimOrNull(form.bankName),
  AccountNumber: trimOrNull(form.accountNumber),
  CorrespondentAccount: trimOrNull(form.correspondentAccount),
  BIK: trimOrNull(form.bik),
})
