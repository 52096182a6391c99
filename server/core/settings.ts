import path from 'node:path'

// Container files hand over as "" what isn't set; an empty password or key must not count as one.
const env = Object.fromEntries(Object.entries(process.env).filter(([, value]) => value !== ''))
const port = Number(env.PORT ?? 3000)

/** The deployment's settings, from the environment. The README says what each is for. */
export const settings = {
  port,
  publicOrigin: (env.PUBLIC_ORIGIN ?? `http://localhost:${port}`).replace(/\/$/, ''),
  /** Further addresses that lead to the service. */
  mirrorOrigins: env.MIRROR_ORIGINS?.split(',').map((origin) => origin.trim().replace(/\/$/, '')) ?? [],
  trustedProxies: Number(env.TRUST_PROXY ?? 0),
  /** None: the embedded database. */
  databaseUrl: env.DATABASE_URL,
  /** None: chosen at the start. */
  dataFolder: env.DATA_DIR ? path.resolve(env.DATA_DIR) : undefined,
  timeZone: env.TIME_ZONE ?? 'Europe/Moscow',
  jwtSecret: env.JWT_SECRET,
  dataKey: env.DATA_KEY,
  superAdminEmail: env.SUPERADMIN_EMAIL,
  superAdminPassword: env.SUPERADMIN_PASSWORD,
  accessTokenMinutes: Number(env.ACCESS_TOKEN_MINUTES ?? 480),
  authRequestLimit: Number(env.AUTH_REQUEST_LIMIT ?? 60),
  mailOutbox: env.MAIL_OUTBOX,
  telegramUrl: env.TELEGRAM_URL ?? 'https://api.telegram.org',
  pushUrl: env.PUSH_URL,
  turnstileSiteKey: env.TURNSTILE_SITE_KEY,
  turnstileSecret: env.TURNSTILE_SECRET,
  turnstileVerifyUrl: env.TURNSTILE_VERIFY_URL ?? 'https://challenges.cloudflare.com/turnstile/v0/siteverify',
  supplierUrls: {
    rossko: env.ROSSKO_URL,
    profitliga: env.PROFITLIGA_URL,
    autoeuro: env.AUTOEURO_URL,
    autosputnik: env.AUTOSPUTNIK_URL,
    armtek: env.ARMTEK_URL,
  },
  vinUrl: env.VIN_URL,
  vinKey: env.VIN_KEY ?? '',
  analyticsId: env.ANALYTICS_ID,
  analyticsScriptUrl: env.ANALYTICS_SCRIPT_URL,
}
