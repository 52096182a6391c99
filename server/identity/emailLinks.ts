/*
 * Issues and checks the links that letters carry for confirming an address and for resetting a
 * password. The table of purposes holds what differs between the two: page, lifetime, texts and
 * the content of a refusal. sendLink stores a hash of a random token and mails the token itself;
 * findLink hashes what comes back and looks for that hash under the same purpose. findReceiver is
 * the common start of requests for a letter, and leaves it to its callers whether one is sent.
 */
import { and, eq, sql } from 'drizzle-orm'
import { randomBytes } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import { letterRequest, type ResetTokenCheck } from '../../records/identity'
import { countAttempt } from '../core/attempts'
import type { Queries } from '../core/database'
import { hashToken } from '../core/hashToken'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { ApiRequest } from '../core/requests'
import { settings } from '../core/settings'
import { type Translate, translateInto } from '../core/translations'
import { canSendLetters, writeLetter } from '../notices/letters'
import { users } from '../tables/admin'
import { emailLinks } from '../tables/identity'
import { emailKey, findUserByEmail } from './credentials'

/** The links that letters carry. */
const links = {
  confirm: {
    page: 'confirm-email',
    days: 7,
    missing: 'Пустой токен подтверждения',
    unknown: 'Ссылка подтверждения недействительна',
    refused: null,
    // The 7 days in the text are written out and don't follow the days field above, so the two
    // have to be changed together.
    write: (translate: Translate, url: string) => ({
      subject: translate('Подтвердите адрес электронной почты'),
      text: translate(
        `Здравствуйте!

Этот адрес указан при регистрации в сервисе «Korvalis». Чтобы войти в систему, подтвердите его — откройте ссылку:

{url}

Ссылка действует 7 дней. Если вы не регистрировались, ничего делать не нужно: без подтверждения войти с этим адресом нельзя.

Korvalis`,
        { url },
      ),
    }),
  },
  reset: {
    page: 'reset-password',
    days: 1,
    missing: 'Token обязателен',
    unknown: 'Ссылка недействительна',
    /** What the page reads of a link that is no good. */
    refused: { Valid: false, Email: '', Message: '' } satisfies ResetTokenCheck,
    // The 24 hours stand for days: 1 and have to change with it. That the link works once is not
    // enforced here: resetPassword deletes the user's reset links after use.
    write: (translate: Translate, url: string) => ({
      subject: translate('Восстановление пароля'),
      text: translate(
        `Здравствуйте!

Для вашей учётной записи в сервисе «Korvalis» запросили новый пароль. Чтобы задать его, откройте ссылку:

{url}

Ссылка действует 24 часа и сработает один раз. Если вы не просили об этом, просто удалите письмо: прежний пароль продолжит действовать.

Korvalis`,
        { url },
      ),
    }),
  },
}
type Purpose = keyof typeof links

/** Writes a letter with a new link. Earlier ones stay good. */
export async function sendLink(request: Pick<ApiRequest, 'tx' | 'afterCommit' | 'language'>, purpose: Purpose, user: { Id: string; Email: string }) {
  const { page, write } = links[purpose]
  const token = randomBytes(32).toString('base64url')
  // Only the hash is stored, so the token can't be read back from the table; a further letter
  // needs a new link.
  await request.tx.insert(emailLinks).values({ UserId: user.Id, Purpose: purpose, TokenHash: hashToken(token) })
  await writeLetter(request, { receiver: user.Email, ...write(translateInto(request.language), `${settings.publicOrigin}/${page}?token=${token}`) })
}

/**
 * Finds the link without using it up: deleting is left to the caller. Purpose is part of the
 * search, so a confirmation token given for a reset is answered as unknown.
 */
export async function findLink(tx: Queries, purpose: Purpose, token: string) {
  const { days, missing, unknown, refused } = links[purpose]
  if (!token) throw new Refusal(400, missing, refused)
  const [link] = await tx
    .select({
      UserId: users.Id,
      Email: users.Email,
      IsExpired: sql<boolean>`${emailLinks.CreatedAt} < now() - make_interval(days => ${days})`,
    })
    .from(emailLinks)
    .innerJoin(users, eq(users.Id, emailLinks.UserId))
    .where(and(eq(emailLinks.TokenHash, hashToken(token)), eq(emailLinks.Purpose, purpose)))
  if (!link) throw new Refusal(400, unknown, refused)
  // Age is measured by the database clock against the purpose's days: a reset link made 25 hours
  // ago is refused, a confirmation link of that age still works.
  if (link.IsExpired) throw new Refusal(400, 'Срок действия ссылки истёк. Запросите письмо повторно', refused)
  return link
}

/** The user at the address to which somebody wants a letter. Neither the reply nor its time tells whether there is one. */
export async function findReceiver({ tx, body, afterCommit }: ApiRequest) {
  // The pause starts before the user is looked up, so the time of the search runs within the 100
  // ms instead of adding to them.
  const pause = wait(100)
  afterCommit(() => pause)
  const { Email } = readBody(letterRequest, body)
  const user = await findUserByEmail(tx, Email)
  // Counted before anything depends on whether a user was found, so unknown addresses reach the
  // limit of five an hour as well. Both kinds of letter share the count.
  await countAttempt(tx, { kind: 'letter', attempts: 5, minutes: 60 }, emailKey(Email, user))
  await refuseWithoutMail(tx)
  return user
}

/**
 * Takes any connection: registration asks before its transaction begins, findReceiver within the
 * request's.
 */
export async function refuseWithoutMail(tx: Queries) {
  if (!(await canSendLetters(tx))) throw new Refusal(503, 'Повторите попытку позже')
}
