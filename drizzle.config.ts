/*
 * Tells drizzle-kit which PostgreSQL table definitions to turn into migrations.
 */
import { defineConfig } from 'drizzle-kit'

export default defineConfig({ dialect: 'postgresql', schema: './server/tables/*.ts', out: './server/migrations' })
