/*
 * Drives the routes for makes, models, vehicles and recommendations as a signed-in administrator,
 * while builders and direct inserts put further rows into the database. Each test begins with a
 * new shop that has one client, held in the shared variable shop; a test that needs a second shop
 * opens its own. Several tests look up common makes such as LADA or Audi, so the shared catalogue
 * must be filled before they run.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import type { Vehicle, VehicleBody, VehicleMake, VehicleModel, VehicleRecommendation } from '../../records/clients'
import { db } from '../core/database'
import { makeClient, makeVehicle } from '../sample/builders/clients'
import { vehicleMakes, vehicleModels } from '../tables/clients'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { addCommonModels } from './vehicleCatalogue'

useTestServer()

async function openShopWithClient() {
  const shop = await openShop()
  return { ...shop, clientId: await makeClient(db, shop.accountId) }
}

type Shop = Awaited<ReturnType<typeof openShopWithClient>>
/**
 * Replaced before each test, so the helpers that read it may be called only while a test runs.
 */
let shop: Shop
beforeEach(async () => {
  shop = await openShopWithClient()
})

/**
 * Takes the shop as a parameter, unlike the two lists below, so that a test can add as another
 * shop too. It returns the whole answer, because refusals are compared by status and errors.
 */
const addVehicle = ({ accountId, clientId, administrator }: Shop, body: VehicleBody) =>
  administrator.post<Vehicle>(`accounts/${accountId}/auto-service-clients/${clientId}/vehicles`, body)
const listMakes = async () => (await shop.administrator.get<VehicleMake[]>('vehicle-makes')).content
const listModels = async (makeId: string) => (await shop.administrator.get<VehicleModel[]>(`vehicle-makes/${makeId}/models`)).content

describe('makes and models', () => {
  test('typed by a shop are seen there alone, and stand once when two colleagues type one name at the same moment', async () => {
    // The spellings differ only in capitals and blanks, so they must end as one make and one
    // model. Which spelling is kept depends on whose insert comes first, hence the expected name
    // is taken from an answer and not written out.
    const added = await Promise.all(
      ['ВОЛГА турбо', ' Волга  Турбо', 'Волга турбо'].map((MakeName) => addVehicle(shop, { MakeName, ModelName: 'Первая', LicensePlate: 'А123ВС77', VIN: '', Year: 1999 })),
    )
    const { MakeId, MakeName, ModelId } = added[0]!.content
    expect(added.map(({ content }) => [content.MakeId, content.ModelId])).toEqual(added.map(() => [MakeId, ModelId]))
    expect((await listMakes()).filter(({ Name }) => /волга/i.test(Name))).toEqual([{ Id: MakeId, Name: MakeName }])
    expect(await listModels(MakeId)).toEqual([{ Id: ModelId, Name: 'Первая' }])

    const other = await openShopWithClient()
    expect((await other.administrator.get<VehicleMake[]>('vehicle-makes')).content.filter(({ Name }) => /волга/i.test(Name))).toEqual([])
    expect((await other.administrator.get(`vehicle-makes/${MakeId}/models`)).content).toEqual([])
    // The ids exist, but findId sees only shared entries and the account's own, and there is no
    // typed name to fall back on, so the make counts as missing.
    expect(await addVehicle(other, { MakeId, ModelId })).toMatchObject({ status: 400 })
  })

  test('shared by all shops are the common ones, and stand there once however often the service starts', async () => {
    const makes = await listMakes()
    const lada = makes.find(({ Name }) => Name === 'LADA')!
    // Typed names without ids still hit the shared entries, so the answer carries the catalogue's
    // spelling, LADA and Vesta, and not the typed one.
    const { content } = await addVehicle(shop, { MakeName: 'Lada', ModelName: 'VESTA' })
    expect(content).toMatchObject({ MakeId: lada.Id, MakeName: 'LADA', ModelName: 'Vesta', LicensePlate: null })

    const models = await listModels(lada.Id)
    // A second start must leave both lists as they are: the inserts skip names that are already
    // there.
    await addCommonModels()
    expect(await listMakes()).toEqual(makes)
    expect(await listModels(lada.Id)).toEqual(models)
  })

  test('that a release brings take the place of what shops have typed before', async () => {
    // Three cases: a make and model that both become common, a model whose make alone becomes
    // common, and a model typed under a make that is common already.
    const typed = [['Заря', 'Первая'], ['Заря', 'Особая'], ['Kia', 'Новинка']]
    const [first, , novelty] = await Promise.all(typed.map(([MakeName, ModelName]) => addVehicle(shop, { MakeName, ModelName })))
    // Rows without an AccountId are the shared ones. They are inserted directly because
    // addCommonModels itself adds only what makesAndModels lists.
    const [dawn] = await db.insert(vehicleMakes).values({ Name: 'ЗАРЯ' }).returning()
    await db.insert(vehicleModels).values([
      { MakeId: dawn!.Id, Name: 'ПЕРВАЯ' },
      { MakeId: novelty!.content.MakeId, Name: 'НОВИНКА' },
    ])
    // Moves the vehicles of Первая and Новинка to their shared twins. Особая has no twin, so it is
    // added again as the shop's own model under the shared ЗАРЯ.
    await addCommonModels()

    const { content } = await shop.administrator.get<Vehicle[]>(`accounts/${shop.accountId}/vehicles`)
    expect(content.map(({ MakeName, ModelName }) => `${MakeName} ${ModelName}`)).toEqual(['Kia НОВИНКА', 'ЗАРЯ Особая', 'ЗАРЯ ПЕРВАЯ'])
    expect((await listMakes()).filter(({ Name }) => /заря/i.test(Name))).toEqual([{ Id: dawn!.Id, Name: 'ЗАРЯ' }])
    expect((await listModels(dawn!.Id)).map(({ Name }) => Name)).toEqual(['Особая', 'ПЕРВАЯ'])
    // The typed make was deleted once its last model had gone, so its old id lists nothing.
    expect(await listModels(first!.content.MakeId)).toEqual([])
  })
})

test('a vehicle needs a make, and a model of that make', async () => {
  const makes = await listMakes()
  const idOf = (name: string) => makes.find(({ Name }) => Name === name)!.Id
  const [audiModel] = await listModels(idOf('Audi'))
  const noMake = { status: 400, errors: ['Необходимо указать марку автомобиля'] }
  const noModel = { status: 400, errors: ['Необходимо указать модель автомобиля'] }

  // A model's id is not found among the makes, and without a MakeName the search ends there.
  expect(await addVehicle(shop, { MakeId: audiModel!.Id, ModelId: audiModel!.Id })).toMatchObject(noMake)
  // Both ids exist, but the model is looked for among those of BMW only.
  expect(await addVehicle(shop, { MakeId: idOf('BMW'), ModelId: audiModel!.Id })).toMatchObject(noModel)
  // The typed make is inserted before the model turns out to be missing. The unchanged list below
  // shows that the refusal undoes that insert.
  expect(await addVehicle(shop, { MakeName: 'Только марка', ModelName: ' ' })).toMatchObject(noModel)
  expect(await listMakes()).toEqual(makes)
})

test('a vehicle is reached through its own client alone, and changed as a whole', async () => {
  const vehicleId = await makeVehicle(db, shop.clientId, { Year: 2019, VIN: 'XTAGFL110K1234567' })
  const path = (clientId: string) => `accounts/${shop.accountId}/auto-service-clients/${clientId}/vehicles/${vehicleId}`
  const body = { MakeName: 'Kia', ModelName: 'Rio', Mileage: 15_000 }

  const refusal = { status: 403, errors: ['Автомобиль не принадлежит указанному клиенту'] }
  // The second client belongs to the same shop, so the account check passes and only the
  // comparison of clients can refuse.
  expect(await shop.administrator.put(path(await makeClient(db, shop.accountId)), body)).toMatchObject(refusal)

  const { content } = await shop.administrator.put<Vehicle>(path(shop.clientId), body)
  // The body leaves out Year and VIN, and a change writes the whole form, so the stored 2019 and
  // the old VIN become null.
  expect(content).toMatchObject({ Id: vehicleId, MakeName: 'Kia', Year: null, VIN: null, Mileage: 15_000 })
  const { content: all } = await shop.administrator.get<Vehicle[]>(`accounts/${shop.accountId}/vehicles`)
  expect(all).toEqual([content])
})

test('a vehicle is found by what one remembers of make, model and plate', async () => {
  await makeVehicle(db, shop.clientId, { MakeName: 'Kia', ModelName: 'Rio', LicensePlate: 'А 123 ВС 77' })
  await makeVehicle(db, shop.clientId, { MakeName: 'Kia', ModelName: 'Ceed', LicensePlate: 'Е100%К7' })
  await makeVehicle(db, shop.clientId, { MakeName: 'Audi', ModelName: 'A4', LicensePlate: null })
  // Belongs to another shop and must appear in no result or total, although its make and model
  // match.
  await makeVehicle(db, (await openShopWithClient()).clientId, { MakeName: 'Kia', ModelName: 'Rio' })
  const find = async (query: Record<string, string>) => {
    const { content, total } = await shop.administrator.get<Vehicle[]>(`accounts/${shop.accountId}/vehicles?${new URLSearchParams(query)}`)
    return [content.map(({ ModelName }) => ModelName).join(), total]
  }

  expect(await find({})).toEqual(['A4,Ceed,Rio', 3])
  // The total counts all that match and not just the page: one vehicle is taken, three are
  // reported.
  expect(await find({ take: '1' })).toEqual(['A4', 3])
  // A single letter shows the nearest first, which differs from the order by name: Rio comes
  // before Ceed. Words may be spread over make, model and plate, and a percent sign is searched
  // for as itself, so it finds only the plate that holds one.
  for (const [search, found] of [['kia', 'Ceed,Rio'], ['а', 'A4,Rio,Ceed'], [' KIA  rio', 'Rio'], ['123вс', 'Rio'], ['а 123', 'Rio'], ['rio a123bc', 'Rio'], ['%', 'Ceed'], ['audi a4', 'A4'], ['нет', '']]) {
    expect((await find({ search: search! }))[0], search).toBe(found)
  }
  await makeVehicle(db, shop.clientId, { MakeName: 'Škoda', ModelName: 'Fabia 1.4-16V', LicensePlate: 'AB-123-CD' })
  // The plate is found without its hyphens, Škoda without its accent and 1.4 without its point.
  for (const search of ['ab123cd', 'AB-123', 'skoda fabia 14']) expect(await find({ search }), search).toEqual(['Fabia 1.4-16V', 1])
})

test('a recommendation stays open until somebody completes it, and the first one counts', async () => {
  const path = `accounts/${shop.accountId}/auto-service-vehicles/${await makeVehicle(db, shop.clientId)}/recommendations`
  const list = async (query = '') => (await shop.administrator.get<VehicleRecommendation[]>(`${path}${query}`)).content
  const add = (body: object) => shop.administrator.post<VehicleRecommendation>(path, body)

  expect(await add({ Text: ' ' })).toMatchObject({ status: 400, errors: ['Текст рекомендации обязателен'] })
  const { content: belt } = await add({ Text: 'Заменить ремень ГРМ', DueAtMileage: 100_000, DueAt: '2027-05-01' })
  const { content: pads } = await add({ Text: 'Проверить колодки' })
  expect(belt).toMatchObject({ DueAtMileage: 100_000, DueAt: '2027-05-01', CreatedByUserName: 'Ольга Климова', CompletedAt: null })

  const complete = () => shop.administrator.post<VehicleRecommendation>(`${path}/${belt.Id}/complete`, { CompletedInOrderId: null })
  // Sent together, so that both may find the recommendation still open. Equal answers show that
  // the second call kept the first completion and did not write a later time over it.
  const [first, second] = await Promise.all([complete(), complete()])
  expect(first.content.CompletedAt).toBeTruthy()
  expect(second.content).toEqual(first.content)
  // The order counts here: the open recommendation stands before the completed one.
  expect(await list()).toEqual([pads, first.content])
  expect(await list('?activeOnly=true')).toEqual([pads])

  await shop.administrator.delete(`${path}/${pads.Id}`)
  expect(await list()).toEqual([first.content])
})
