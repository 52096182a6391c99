/** What the audit log tells of super-administrators. */
export type AuditAction = 'superadmin.login' | 'superadmin.request' | 'impersonation.start' | 'impersonation.request' | 'totp.enable' | 'totp.disable'
