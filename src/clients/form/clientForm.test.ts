import { expect, it } from 'vitest'
import { clientDisplayName, ClientType } from '../../../records/clients'
import { makeClient } from '../../testing/makeClient'
import { clientFormFromClient, type ClientFormSet, emptyClientForm, toClientPayload } from './clientForm'

const company = makeClient({
  ClientType: ClientType.LegalEntity,
  LastName: 'ООО «Северный путь»',
  FirstName: '—',
  OrganizationShortName: 'ООО «Северный путь»',
  INN: '7701234567',
  DirectorPositionGenitive: '',
  Phone: '+7 (999) 123-45-67',
  SourceId: 'source-1',
})

/** As it goes over the wire. */
const send = (form: ClientFormSet) => JSON.parse(JSON.stringify(toClientPayload(form)))

const personNamed = (lastName: string, firstName: string, middleName = '') => ({
  ...emptyClientForm,
  individual: { ...emptyClientForm.individual, lastName, firstName, middleName },
})
const companyNamed = (organizationFullName: string, organizationShortName: string) => ({
  ...emptyClientForm,
  activeType: ClientType.LegalEntity,
  legal: { ...emptyClientForm.legal, organizationFullName, organizationShortName },
})

it('leaves nothing of the company in a client who has become a person', () => {
  const form = clientFormFromClient(company)
  expect(send({ ...form, activeType: ClientType.Individual })).toEqual({
    ClientType: 0,
    LastName: 'ООО «Северный путь»',
    FirstName: '—',
    MiddleName: null,
    PassportIssuedAt: null,
    Phone: '+7 (999) 123-45-67',
    AdditionalPhone: null,
    Notes: null,
    SourceId: 'source-1',
  })
})

it('leaves out passport fields that were emptied, so that the server empties them too', () => {
  const form = clientFormFromClient(makeClient({ PassportSeries: '4510', PassportNumber: '123456', PassportIssuedAt: '2015-02-03' }))
  const emptied = { ...form, individual: { ...form.individual, passport: { ...form.individual.passport, series: '', number: ' ' } } }
  expect(Object.entries(send(emptied)).filter(([field]) => field.startsWith('Passport'))).toEqual([['PassportIssuedAt', '2015-02-03']])
})

it('offers the usual texts where a company has none, but keeps an emptied one', () => {
  expect(clientFormFromClient(company).legal).toMatchObject({
    directorPosition: 'Генеральный директор',
    directorPositionGenitive: '',
    actsOnBasis: 'устава',
  })
})

it.each([
  ['a person', personNamed(' Иванов', 'Иван ', '  '), 'Иванов Иван', { LastName: 'Иванов', FirstName: 'Иван', MiddleName: null }],
  ['a company by its short name', companyNamed('', 'ООО «Ромашка»'), 'ООО «Ромашка»', { LastName: 'ООО «Ромашка»', OrganizationFullName: null }],
  ['a company by its full name', companyNamed('Общество «Ромашка»', ' '), 'Общество «Ромашка»', { LastName: 'Общество «Ромашка»' }],
])('names %s', (_, form, name, sent) => {
  expect(send(form)).toMatchObject(sent)
  expect(clientDisplayName(toClientPayload(form))).toBe(name)
})
