import { eq } from 'drizzle-orm'
import { clientVersion } from '../../records/operator'
import { readBody } from '../core/readBody'
import { readPlatform } from '../core/readPlatform'
import { Refusal } from '../core/Refusal'
import type { ApiRequest } from '../core/requests'
import { clientVersions } from '../tables/operator'

/** The published build of a platform, null while there is none. */
export async function showClientVersion({ tx, query }: ApiRequest) {
  const platform = readPlatform(query.platform)
  const [published] = await tx
    .select({ Version: clientVersions.Version, DownloadUrl: clientVersions.DownloadUrl })
    .from(clientVersions)
    .where(eq(clientVersions.Platform, platform))
  return published ?? null
}

export async function publishClientVersion({ tx, query, body }: ApiRequest) {
  const platform = readPlatform(query.platform)
  const version = readBody(clientVersion, body)
  if (!version.DownloadUrl.startsWith('https://')) throw new Refusal(400, 'DownloadUrl должен быть https-ссылкой')
  await tx
    .insert(clientVersions)
    .values({ Platform: platform, ...version })
    .onConflictDoUpdate({ target: clientVersions.Platform, set: version })
  return version
}
