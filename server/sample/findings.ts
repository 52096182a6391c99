/*
 * Adds to the sample orders what the shop records when it looks at a vehicle: an inspection sheet,
 * defects, a diagnostic sheet and photos. The orders must already be in the database with their
 * service lines, and so must the diagnostic nodes. Each visit gets its sheet and damage by its
 * position in the list, while defects, marks and the brake photo are looked up by the text of the
 * order's notes. Nothing is random, so the same list of visits gives the same findings.
 */
import { and, desc, eq, gt } from 'drizzle-orm'
import { DefectSeverity, DiagnosticStatus, OrderStatus, PhotoKind } from '../../records/orders'
import type { Queries } from '../core/database'
import { diagnosticNodes } from '../tables/catalogues'
import { vehicles } from '../tables/clients'
import { diagnosticLines, inspectionSheets, orders, serviceLines } from '../tables/orders'
import { makeDefect, makePhoto } from './builders/orders'
import { drawCar, drawSignature, drawWornBrake } from './pictures'

/** In what state the latest vehicles came to the sample shop, and what it found on them. */
export async function makeSampleFindings(tx: Queries, accountId: string) {
  const visits = await findVisits(tx, accountId)
  const nodes = await tx.select().from(diagnosticNodes).where(eq(diagnosticNodes.AccountId, accountId))
  // Drawn once before the loop, since several visits share the same pictures.
  const pictures = await drawPictures()
  // Holds a client once for each visit. indexOf finds the first of them, so a client signs with
  // the same number, and so the same signature, on all their visits here.
  const clientIds = visits.map((visit) => visit.ClientId)

  for (const [at, visit] of visits.entries()) {
    await recordInspection(tx, visit, at, await drawSignature(clientIds.indexOf(visit.ClientId)))
    // An order without notes, or with notes that have no entry, falls back to an empty finding: no
    // defects, no marks and no brake photo.
    const { defects = [], marks, hasWornBrake } = findings[visit.Notes ?? ''] ?? {}
    await recordDefects(tx, visit.Id, defects)
    // Once a visit has marks, its sheet covers all nodes of the account, not just the marked ones;
    // markNode fills in the rest as Ok.
    if (marks) await tx.insert(diagnosticLines).values(nodes.map((node) => markNode(visit.Id, node, marks)))

    // Most damages exist in words alone. A photo is added for those that are also a key of
    // pictures, which are DENT and SCRATCH.
    const damage = damages[at % damages.length]
    if (damage && damage in pictures) await makePhoto(tx, visit.Id, { OriginalFileName: `${damage}.jpg`, picture: pictures[damage] })
    if (hasWornBrake) await makePhoto(tx, visit.Id, { Kind: PhotoKind.Defect, OriginalFileName: `${WORN_BRAKE}.jpg`, picture: pictures[WORN_BRAKE] })
  }
}

/**
 * Leaves out orders still in status New, whose vehicles haven't been taken in, and returns the 36
 * latest by planned start, newest first. The comparison relies on New having a lower value than
 * the statuses it lets through.
 */
const findVisits = (tx: Queries, accountId: string) =>
  tx
    .select({ Id: orders.Id, ClientId: orders.ClientId, Notes: orders.Notes, Mileage: vehicles.Mileage })
    .from(orders)
    .innerJoin(vehicles, eq(vehicles.Id, orders.VehicleId))
    .where(and(eq(orders.AccountId, accountId), gt(orders.Status, OrderStatus.New)))
    .orderBy(desc(orders.PlannedStartAt))
    .limit(36)

type Visit = Awaited<ReturnType<typeof findVisits>>[number]

/**
 * The remainders spread the gaps: visits 1, 7 and 13 have neither spare wheel nor jack, and visits
 * 3, 7 and 11 have no extinguisher.
 */
const recordInspection = (tx: Queries, { Id, Mileage }: Visit, at: number, signature: string) =>
  tx.insert(inspectionSheets).values({
    OrderId: Id,
    Mileage,
    FuelLevel: fuelLevels[at % fuelLevels.length],
    HasSpareWheel: at % 6 !== 1,
    HasJack: at % 6 !== 1,
    HasFirstAidKit: at % 9 !== 4,
    HasFireExtinguisher: at % 4 !== 3,
    HasWarningTriangle: true,
    HasAudioSystem: true,
    DamageNotes: damages[at % damages.length],
    InteriorNotes: at % 7 === 2 ? 'Детское кресло на заднем сиденье' : null,
    ClientSignatureBase64: signature,
  })

async function recordDefects(tx: Queries, orderId: string, defects: FoundDefect[]) {
  const lines = await tx.select().from(serviceLines).where(eq(serviceLines.OrderId, orderId))
  for (const [Description, Severity, RecommendationText, soldAs] of defects) {
    // soldAs must equal the ServiceName of a line of this order. Without a match the defect is
    // still recorded, just with no service line linked to it.
    const line = lines.find((each) => each.ServiceName === soldAs)
    await makeDefect(tx, orderId, { Description, Severity, RecommendationText, ConvertedToServiceLineId: line?.Id })
  }
}

function markNode(OrderId: string, { Name, SortOrder }: typeof diagnosticNodes.$inferSelect, marks: Marks) {
  // A node that marks doesn't name gets Ok and an undefined Comment. The keys of marks must equal
  // the node names exactly, or the mark is silently lost.
  const [Status, Comment] = marks[Name] ?? [DiagnosticStatus.Ok]
  return { OrderId, NodeName: Name, SortOrder, Status, Comment }
}

const fuelLevels = [2, 1, 3, 2, 4, 1, 0] as const

/**
 * These texts serve at once as damage note, key in pictures and file name of the photo, so they
 * are shared constants.
 */
const DENT = 'Вмятина на передней правой двери, около 5 см'
const SCRATCH = 'Царапины на заднем бампере справа'
const WORN_BRAKE = 'Передний тормоз'

const drawPictures = async (): Promise<Record<string, Buffer>> => ({
  [DENT]: await drawCar('#7fa3c7', 'dent', [700, 520]),
  [SCRATCH]: await drawCar('#8e2f2b', 'scratch', [190, 565]),
  [WORN_BRAKE]: await drawWornBrake(),
})

/**
 * Twelve entries against seven fuel levels: the pair of both repeats after 84 visits, more than
 * findVisits returns.
 */
const damages = [
  DENT,
  null,
  'Скол на лобовом стекле со стороны пассажира',
  SCRATCH,
  null,
  'Мелкие сколы на капоте',
  null,
  'Потёртость на левом зеркале',
  'Нет колпака на заднем левом колесе',
  null,
  'Ржавчина на правом пороге\nТрещина в противотуманной фаре',
  null,
]

/** Some were turned into a service of the order. */
type FoundDefect = [description: string, severity: DefectSeverity, recommendation: string | null, soldAs?: string]
/** The nodes of the diagnostic sheet that aren't in order. */
type Marks = Record<string, [DiagnosticStatus, comment: string]>

/**
 * The value for one text of notes. The key in findings has to match the notes of a visit in
 * orders.ts letter for letter.
 */
interface Finding {
  defects?: FoundDefect[]
  marks?: Marks
  hasWornBrake?: boolean
}

const { Info, Warning, Critical } = DefectSeverity
const { Attention, Issue } = DiagnosticStatus

/** By what the client has come with. */
const findings: Record<string, Finding> = {
  'Скрип при торможении': {
    defects: [
      ['Передние колодки изношены до 2 мм', Critical, 'Заменить колодки', 'Замена передних тормозных колодок'],
      ['На передних дисках канавки до 0,5 мм', Warning, 'Заменить диски вместе со следующими колодками'],
    ],
    hasWornBrake: true,
  },
  'Биение на руле при торможении со скорости': {
    defects: [['Передние диски повело, биение 0,12 мм', Critical, 'Заменить диски и колодки', 'Замена передних тормозных дисков и колодок']],
    hasWornBrake: true,
  },
  'Стук спереди справа на мелких кочках': {
    defects: [
      ['Люфт стоек стабилизатора', Critical, 'Заменить парой', 'Замена стойки стабилизатора'],
      ['Задние сайлентблоки рычагов в мелких трещинах', Info, 'Проверить через 10 000 км'],
    ],
    marks: { 'Передняя подвеска': [Issue, 'Стойки и втулки стабилизатора'], 'Шины и диски': [Attention, 'Остаток протектора 3 мм'] },
  },
  'ТО 60 000 км. Проверить подвеску, клиент едет в отпуск на юг': {
    marks: {
      'Аккумулятор и генератор': [Attention, 'Аккумулятору шестой год, пусковой ток на пределе'],
      'Задняя подвеска': [Attention, 'Левый амортизатор запотел'],
      'Освещение': [Issue, 'Не горит левая лампа подсветки номера'],
    },
  },
  'Гул растёт со скоростью, слева': {
    defects: [
      ['Гудит ступичный подшипник спереди слева', Critical, null, 'Замена ступичного подшипника'],
      ['Пыльник наружного ШРУСа надорван', Warning, 'Заменить до зимы, пока в шарнир не попала вода'],
    ],
  },
  'Договорились созвониться после дефектовки': {
    defects: [
      ['Щётки генератора стёрты до 4 мм', Critical, 'Заменить щёточный узел'],
      ['Шумит передний подшипник генератора', Warning, 'Заменить, пока генератор разобран'],
    ],
  },
}
