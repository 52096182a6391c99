import { and, eq } from 'drizzle-orm'
import { DevTaskStatus } from '../../records/operator'
import type { Queries } from '../core/database'
import { users } from '../tables/admin'
import { makeDevTask, makeDevTaskComment } from './builders/operator'
import { daysAgo } from './daysAgo'
import { drawShelfLabel } from './pictures'
import { SAMPLE_ADMINISTRATOR, SAMPLE_EMPLOYEE } from './team'

/** What the sample shop's people wish for, and what they have agreed on with the service's operator. */
export async function makeSampleDevTasks(tx: Queries, accountId: string) {
  for (const { author: email, age, doneAge, comments = [], ...task } of wishes) {
    const [author] = await tx.select().from(users).where(and(eq(users.AccountId, accountId), eq(users.Email, email)))
    const { Id: UserId, Email: UserEmail, FirstName, LastName } = author!
    const CompletedAt = doneAge === undefined ? null : daysAgo(doneAge)
    const attachment = task.AttachmentName && (task.AttachmentName.endsWith('.jpg') ? await drawShelfLabel() : Buffer.from(PRICE_LIST))
    const taskId = await makeDevTask(tx, accountId, { ...task, UserId, UserEmail, CreatedAt: daysAgo(age), CompletedAt, attachment: attachment || undefined })
    for (const { isAuthors, age: commentAge, ImageName, Text } of comments) {
      const writer = isAuthors ? { UserId, UserEmail, UserDisplayName: `${FirstName} ${LastName}` } : {}
      const image = ImageName ? await drawShelfLabel() : undefined
      await makeDevTaskComment(tx, taskId, { ...writer, Text, ImageName, image, CreatedAt: daysAgo(commentAge) })
    }
  }
}

interface Wish {
  author: string
  /** In days, as all ages here. */
  age: number
  doneAge?: number
  Title: string
  Description: string
  Status: DevTaskStatus
  RejectionComment?: string
  AdminNotes?: string
  AttachmentName?: string
  /** The operator's are HTML. */
  comments?: { isAuthors?: boolean; age: number; Text: string; ImageName?: string }[]
}

const PRICE_LIST = 'Артикул;Наименование;Цена\r\nW 811/80;Фильтр масляный;676\r\nGDB1956;Колодки тормозные;4290\r\n'

const wishes: Wish[] = [
  {
    author: SAMPLE_ADMINISTRATOR,
    age: 64,
    doneAge: 41,
    Status: DevTaskStatus.Done,
    Title: 'Телефон клиента в плане постов',
    Description: 'Клиент опаздывает, а чтобы ему позвонить, приходится открывать заказ.',
    comments: [
      { age: 62, Text: '<p>Спасибо, полезно. Показывать номер <strong>сразу</strong> или по нажатию?</p>' },
      { isAuthors: true, age: 62, Text: 'По нажатию: план висит на экране в приёмке, его видят другие клиенты.' },
      { age: 41, Text: '<p>Готово. Нажмите на заказ в плане:</p><ul><li>на телефоне номер сразу набирается,</li><li>на компьютере его можно скопировать.</li></ul>' },
    ],
  },
  {
    author: SAMPLE_EMPLOYEE,
    age: 33,
    Status: DevTaskStatus.Refused,
    Title: 'Учёт бензина подменных машин',
    Description: 'У нас две подменные машины, хочется видеть расход по каждой.',
    RejectionComment: 'Это отдельный учёт, а подменные машины есть у немногих. Пока удобнее вести его в таблице.',
    comments: [{ isAuthors: true, age: 32, Text: 'Понятно. Тогда хотя бы отметку в заказе, какую машину выдали?' }],
  },
  {
    author: SAMPLE_ADMINISTRATOR,
    age: 26,
    Status: DevTaskStatus.Refused,
    Title: 'Скрыть закупочные цены от механиков',
    Description: '',
    RejectionComment: 'Уже можно: снимите в роли право на раздел «Запчасти».',
    comments: [{ isAuthors: true, age: 25, Text: 'Нашла, спасибо!' }],
  },
  {
    author: SAMPLE_ADMINISTRATOR,
    age: 9,
    Status: DevTaskStatus.InProgress,
    Title: 'Печать этикеток для полок склада',
    Description: 'Нужны артикул, название и штрихкод.\nПринтер обычный, по 24 этикетки на листе. Эскиз приложила.',
    AdminNotes: 'Просили ещё три автосервиса. Начать с листа на 24 этикетки.',
    AttachmentName: 'Эскиз этикетки.jpg',
    comments: [
      { age: 7, Text: '<p>Взяли в работу. Вот первый вариант — штрихкод читается вашим сканером?</p>', ImageName: 'Этикетка.jpg' },
      { isAuthors: true, age: 6.8, Text: 'Читается. Название бы покрупнее:\nна верхних полках его не видно.' },
    ],
  },
  {
    author: SAMPLE_EMPLOYEE,
    age: 3,
    Status: DevTaskStatus.InProgress,
    Title: 'Напоминать клиенту о визите за день',
    Description: 'Каждый вечер обзваниваю завтрашних клиентов, уходит полчаса.',
    comments: [{ age: 2.2, Text: '<p>Делаем. О каком времени напоминать, если машину оставляют с вечера?</p>' }],
  },
  {
    author: SAMPLE_ADMINISTRATOR,
    age: 0.3,
    Status: DevTaskStatus.New,
    Title: 'Загрузить прайс-лист поставщика из файла',
    Description: 'Сейчас переносим цены вручную. Пример файла во вложении.',
    AttachmentName: 'Прайс.csv',
    comments: [{ isAuthors: true, age: 0.2, Text: 'Если что, столбцы у всех поставщиков разные.' }],
  },
]
