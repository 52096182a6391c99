import { and, eq } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { users } from '../tables/admin'
import { newId } from '../tables/ids'
import { makeSupportAttachment, makeSupportMessage } from './builders/support'
import { daysAgo } from './daysAgo'
import { drawBlankPrintout } from './pictures'
import { SAMPLE_ADMINISTRATOR, SAMPLE_EMPLOYEE } from './team'

/** What the sample shop's people have asked the service's operator. The latest answer and the latest question are still unread. */
export async function makeSampleSupport(tx: Queries, accountId: string) {
  const operatorId = newId()
  for (const [email, messages] of Object.entries(chats)) {
    const [owner] = await tx.select().from(users).where(and(eq(users.AccountId, accountId), eq(users.Email, email)))
    const { Id: ownerId, FirstName, LastName } = owner!
    for (const { isAnswer = false, age, readAge, editAge, Body, screenshot } of messages) {
      const messageId = await makeSupportMessage(tx, ownerId, {
        AuthorId: isAnswer ? operatorId : ownerId,
        AuthorName: isAnswer ? 'Вера Зимина' : `${FirstName} ${LastName}`,
        AuthorIsAdmin: isAnswer,
        Body,
        CreatedAt: daysAgo(age),
        EditedAt: editAge === undefined ? null : daysAgo(editAge),
        ReadByRecipientAt: readAge === undefined ? null : daysAgo(readAge),
      })
      if (screenshot) await makeSupportAttachment(tx, messageId, { FileName: screenshot, picture: await drawBlankPrintout() })
    }
  }
}

interface SampleMessage {
  isAnswer?: boolean
  /** In days, as all ages here. */
  age: number
  readAge?: number
  editAge?: number
  Body: string
  screenshot?: string
}

const chats: Record<string, SampleMessage[]> = {
  [SAMPLE_ADMINISTRATOR]: [
    { age: 12.15, readAge: 12.14, Body: 'Здравствуйте! Как сделать, чтобы в заказ-наряде печатался наш логотип?' },
    { isAnswer: true, age: 12.12, readAge: 12.1, Body: 'Добрый день, Ольга!' },
    { isAnswer: true, age: 12.11, readAge: 12.1, editAge: 12.105, Body: 'Загрузите его в разделе «Документы», на вкладке «Исполнитель». Он появится сразу во всех документах.' },
    { age: 12.09, readAge: 12.05, Body: 'Получилось, спасибо!' },
    { age: 1.3, readAge: 1.28, Body: 'Сегодня вместо акта приёмки печатается пустая страница. Вот что вижу:', screenshot: 'Печать акта.jpg' },
    { isAnswer: true, age: 1.26, Body: 'Спасибо за снимок, по нему всё видно: в окне печати выбрана бумага A6. Поставьте A4, и акт поместится. Напишите, пожалуйста, помогло ли.' },
  ],
  [SAMPLE_EMPLOYEE]: [{ age: 0.08, Body: 'Добрый день! Клиент сменил номер машины. Поправить старую карточку или завести новую, чтобы история осталась?' }],
}
