/*
 * Inserts a fixed set of development tasks with their comments, covering new, running, finished
 * and refused ones. Each task names its author by email, which is looked up among the account's
 * users, so the team must exist first. The task's id then ties its comments to it. Attachments and
 * comment images are named in the data and resolved to bytes through one map shared by the whole
 * run.
 */
import { and, eq } from 'drizzle-orm'
import { DevTaskStatus } from '../../records/devTasks'
import type { Queries } from '../core/database'
import { users } from '../tables/admin'
import { makeDevTask, makeDevTaskComment } from './builders/devTasks'
import { daysAgo } from './daysAgo'
import { drawShelfLabel } from './pictures'
import { SAMPLE_ADMINISTRATOR, SAMPLE_EMPLOYEE } from './team'

/** The tasks that the sample shop's people have for the developers, and what they have agreed on with the service's operator. */
export async function makeSampleDevTasks(tx: Queries, accountId: string) {
  // Drawn once and used for both the sketch and the first label.
  const label = await drawShelfLabel()
  // Keyed by file name. A task or comment without a file looks up the empty string, finds no entry
  // and passes undefined. A misspelt name would do the same without an error, hence the shared
  // constants.
  const files: Record<string, Buffer> = { [SKETCH]: label, [FIRST_LABEL]: label, [PRICE_LIST]: Buffer.from('Артикул;Наименование;Цена\r\nW 811/80;Фильтр масляный;676\r\n') }
  for (const { author: email, age, doneAge, comments, ...task } of sampleTasks) {
    // If no user has this email, `person` is undefined and reading its `Id` below throws, which
    // ends the run.
    const [person] = await tx.select().from(users).where(and(eq(users.AccountId, accountId), eq(users.Email, email)))
    const author = { UserId: person!.Id, UserEmail: email }
    const taskId = await makeDevTask(tx, accountId, {
      ...task,
      ...author,
      attachment: files[task.AttachmentName ?? ''],
      CreatedAt: daysAgo(age),
      CompletedAt: doneAge === undefined ? null : daysAgo(doneAge),
    })
    for (const { isAuthors, age: commentAge, ...comment } of comments) {
      // The operator's comments carry no user fields at all; the absence of `isAuthors` is what
      // marks them here.
      const writer = isAuthors ? { ...author, UserDisplayName: `${person!.FirstName} ${person!.LastName}` } : {}
      await makeDevTaskComment(tx, taskId, { ...writer, ...comment, image: files[comment.ImageName ?? ''], CreatedAt: daysAgo(commentAge) })
    }
  }
}

/**
 * These names must be initialised before `sampleTasks`, which reads them while the module loads.
 */
const SKETCH = 'Эскиз этикетки.jpg'
const FIRST_LABEL = 'Этикетка.jpg'
const PRICE_LIST = 'Прайс.csv'

interface SampleTask {
  author: string
  /** In days, as all ages here. */
  age: number
  /**
   * Left out for unfinished and refused tasks, whose `CompletedAt` becomes null. It must be
   * smaller than `age`, or the task would be completed before it was created.
   */
  doneAge?: number
  Title: string
  Description: string
  Status: DevTaskStatus
  RejectionComment?: string
  AdminNotes?: string
  AttachmentName?: string
  /** The operator's are HTML. */
  comments: { isAuthors?: boolean; age: number; Text: string; ImageName?: string }[]
}

/**
 * Comments are inserted in the order listed, so keep them oldest first and none older than its
 * task. In the first task the ages run 64, then 62, 61.8 and 41, the last matching `doneAge`.
 */
const sampleTasks: SampleTask[] = [
  {
    author: SAMPLE_ADMINISTRATOR,
    age: 64,
    doneAge: 41,
    Status: DevTaskStatus.Done,
    Title: 'Тёмный экран для вечерней смены',
    Description: 'После восьми свет в приёмке приглушён, и белые страницы слепят.',
    comments: [
      { age: 62, Text: '<p>Спасибо, полезно. Нужна <strong>одна</strong> тёмная тема на всех или у каждого своя?</p>' },
      { isAuthors: true, age: 61.8, Text: 'Своя на каждом компьютере: в бухгалтерии светло.' },
      { age: 41, Text: '<p>Готово, всё в настройках, на вкладке «Тема»:</p><ul><li>цвета,</li><li>размер текста.</li></ul><p>Выбор действует только в вашем браузере.</p>' },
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
    Title: 'Запретить механикам удалять заказы',
    Description: '',
    RejectionComment: 'Уже можно: снимите в роли право «Удалять заказы».',
    comments: [{ isAuthors: true, age: 25, Text: 'Нашла, спасибо!' }],
  },
  {
    author: SAMPLE_ADMINISTRATOR,
    age: 9,
    Status: DevTaskStatus.InProgress,
    Title: 'Печать этикеток для полок склада',
    Description: 'Нужны артикул, название и штрихкод.\nПринтер обычный, по 24 этикетки на листе. Эскиз приложила.',
    AdminNotes: 'Просили ещё три автосервиса. Начать с листа на 24 этикетки.',
    AttachmentName: SKETCH,
    comments: [
      { age: 7, Text: '<p>Взяли в работу. Вот первый вариант — штрихкод читается вашим сканером?</p>', ImageName: FIRST_LABEL },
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
    AttachmentName: PRICE_LIST,
    comments: [{ isAuthors: true, age: 0.2, Text: 'Если что, столбцы у всех поставщиков разные.' }],
  },
]
