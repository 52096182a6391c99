CREATE TABLE "Attempt" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"Kind" text NOT NULL,
	"Key" text NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "Letter" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"Receiver" text NOT NULL,
	"Subject" text NOT NULL,
	"Text" text NOT NULL,
	"NextTryAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "EmailLink" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"UserId" uuid NOT NULL,
	"Purpose" text NOT NULL,
	"TokenHash" text NOT NULL,
	"UsedAt" timestamp(3) with time zone,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	CONSTRAINT "EmailLink_TokenHash_unique" UNIQUE("TokenHash")
);
--> statement-breakpoint
CREATE TABLE "PushDevice" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"UserId" uuid NOT NULL,
	"Token" text NOT NULL,
	"Platform" text NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	CONSTRAINT "PushDevice_Token_unique" UNIQUE("Token")
);
--> statement-breakpoint
CREATE TABLE "UsageEvent" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"UserId" uuid NOT NULL,
	"EventType" text NOT NULL,
	"Path" text NOT NULL,
	"Component" text,
	"Label" text,
	"OccurredAt" timestamp(3) with time zone NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "UserSession" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"UserId" uuid NOT NULL,
	"TokenHash" text NOT NULL,
	"IsRemembered" boolean NOT NULL,
	"UserAgent" text,
	"IpAddress" text,
	"LastUsedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	CONSTRAINT "UserSession_TokenHash_unique" UNIQUE("TokenHash")
);
--> statement-breakpoint
CREATE TABLE "AccountModule" (
	"AccountId" uuid NOT NULL,
	"Module" smallint NOT NULL,
	"IsSwitchedOff" boolean DEFAULT false NOT NULL
);
--> statement-breakpoint
CREATE TABLE "Account" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL,
	"Email" text NOT NULL,
	"Phone" text,
	"IsActive" boolean DEFAULT true NOT NULL,
	"IsArchived" boolean DEFAULT false NOT NULL,
	"Language" text,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "ActivityLogEntry" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid,
	"UserId" uuid,
	"UserName" text,
	"UserEmail" text,
	"UserRole" text,
	"IsImpersonated" boolean NOT NULL,
	"Method" text NOT NULL,
	"Path" text NOT NULL,
	"Route" text,
	"StatusCode" smallint NOT NULL,
	"DurationMs" integer NOT NULL,
	"IpMasked" text,
	"UserAgent" text,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "ClientVersion" (
	"Platform" text PRIMARY KEY NOT NULL,
	"Version" text NOT NULL,
	"DownloadUrl" text NOT NULL
);
--> statement-breakpoint
CREATE TABLE "DevTask" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid,
	"UserId" uuid NOT NULL,
	"UserEmail" text NOT NULL,
	"Title" text NOT NULL,
	"Description" text NOT NULL,
	"Status" smallint DEFAULT 0 NOT NULL,
	"RejectionComment" text,
	"AdminNotes" text,
	"AttachmentName" text,
	"AttachmentFile" text,
	"CompletedAt" timestamp(3) with time zone,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "AccountRole" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL,
	"AccessRights" integer[] DEFAULT '{}' NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "AuditLogEntry" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"ActorEmail" text,
	"Action" text NOT NULL,
	"TargetUserEmail" text,
	"TargetAccountName" text,
	"Details" text,
	"IpAddress" text,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "SmtpSettings" (
	"Id" integer PRIMARY KEY DEFAULT 1 NOT NULL,
	"Host" text NOT NULL,
	"Port" integer NOT NULL,
	"UseSsl" boolean NOT NULL,
	"Username" text NOT NULL,
	"Password" text,
	"FromEmail" text NOT NULL,
	"FromName" text NOT NULL
);
--> statement-breakpoint
CREATE TABLE "UserAccountRole" (
	"UserId" uuid NOT NULL,
	"RoleId" uuid NOT NULL
);
--> statement-breakpoint
CREATE TABLE "User" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid,
	"Role" text NOT NULL,
	"Email" text NOT NULL,
	"FirstName" text collate "und-x-icu" DEFAULT '' NOT NULL,
	"LastName" text collate "und-x-icu" DEFAULT '' NOT NULL,
	"MiddleName" text,
	"PasswordHash" text NOT NULL,
	"IsActive" boolean DEFAULT true NOT NULL,
	"IsEmailConfirmed" boolean DEFAULT true NOT NULL,
	"LastLoginAt" timestamp(3) with time zone,
	"TotpKey" text,
	"TotpEnabledAt" timestamp(3) with time zone,
	"TotpLastStep" bigint,
	"NotifySupportMessages" boolean DEFAULT true NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
ALTER TABLE "EmailLink" ADD CONSTRAINT "EmailLink_UserId_User_Id_fk" FOREIGN KEY ("UserId") REFERENCES "public"."User"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "PushDevice" ADD CONSTRAINT "PushDevice_UserId_User_Id_fk" FOREIGN KEY ("UserId") REFERENCES "public"."User"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "UsageEvent" ADD CONSTRAINT "UsageEvent_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "UserSession" ADD CONSTRAINT "UserSession_UserId_User_Id_fk" FOREIGN KEY ("UserId") REFERENCES "public"."User"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "AccountModule" ADD CONSTRAINT "AccountModule_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "ActivityLogEntry" ADD CONSTRAINT "ActivityLogEntry_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "DevTask" ADD CONSTRAINT "DevTask_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "AccountRole" ADD CONSTRAINT "AccountRole_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "UserAccountRole" ADD CONSTRAINT "UserAccountRole_UserId_User_Id_fk" FOREIGN KEY ("UserId") REFERENCES "public"."User"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "UserAccountRole" ADD CONSTRAINT "UserAccountRole_RoleId_AccountRole_Id_fk" FOREIGN KEY ("RoleId") REFERENCES "public"."AccountRole"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "User" ADD CONSTRAINT "User_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
CREATE INDEX "Attempt_Kind_Key_CreatedAt_index" ON "Attempt" USING btree ("Kind","Key","CreatedAt");--> statement-breakpoint
CREATE INDEX "Attempt_CreatedAt_index" ON "Attempt" USING btree ("CreatedAt");--> statement-breakpoint
CREATE INDEX "Letter_NextTryAt_index" ON "Letter" USING btree ("NextTryAt");--> statement-breakpoint
CREATE INDEX "EmailLink_UserId_index" ON "EmailLink" USING btree ("UserId");--> statement-breakpoint
CREATE INDEX "PushDevice_UserId_index" ON "PushDevice" USING btree ("UserId");--> statement-breakpoint
CREATE INDEX "UsageEvent_AccountId_CreatedAt_index" ON "UsageEvent" USING btree ("AccountId","CreatedAt");--> statement-breakpoint
CREATE INDEX "UserSession_UserId_index" ON "UserSession" USING btree ("UserId");--> statement-breakpoint
CREATE UNIQUE INDEX "AccountModule_AccountId_Module_index" ON "AccountModule" USING btree ("AccountId","Module");--> statement-breakpoint
CREATE UNIQUE INDEX "Account_Email" ON "Account" USING btree (lower("Email"));--> statement-breakpoint
CREATE INDEX "ActivityLogEntry_CreatedAt_index" ON "ActivityLogEntry" USING btree ("CreatedAt");--> statement-breakpoint
CREATE INDEX "ActivityLogEntry_AccountId_CreatedAt_index" ON "ActivityLogEntry" USING btree ("AccountId","CreatedAt");--> statement-breakpoint
CREATE INDEX "DevTask_CreatedAt_index" ON "DevTask" USING btree ("CreatedAt");--> statement-breakpoint
CREATE INDEX "DevTask_UserId_index" ON "DevTask" USING btree ("UserId");--> statement-breakpoint
CREATE UNIQUE INDEX "AccountRole_Name" ON "AccountRole" USING btree ("AccountId",lower("Name"));--> statement-breakpoint
CREATE INDEX "AuditLogEntry_CreatedAt_index" ON "AuditLogEntry" USING btree ("CreatedAt");--> statement-breakpoint
CREATE INDEX "AuditLogEntry_Action_CreatedAt_index" ON "AuditLogEntry" USING btree ("Action","CreatedAt");--> statement-breakpoint
CREATE UNIQUE INDEX "UserAccountRole_UserId_RoleId_index" ON "UserAccountRole" USING btree ("UserId","RoleId");--> statement-breakpoint
CREATE INDEX "UserAccountRole_RoleId_index" ON "UserAccountRole" USING btree ("RoleId");--> statement-breakpoint
CREATE UNIQUE INDEX "User_Email" ON "User" USING btree (lower("Email"));--> statement-breakpoint
CREATE INDEX "User_AccountId_index" ON "User" USING btree ("AccountId");