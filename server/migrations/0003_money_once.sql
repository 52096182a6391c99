CREATE TABLE "DocumentLogo" (
	"AccountId" uuid PRIMARY KEY NOT NULL,
	"StoredName" text NOT NULL
);
--> statement-breakpoint
CREATE TABLE "Answer" (
	"KeyHash" text PRIMARY KEY NOT NULL,
	"Content" text,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
ALTER TABLE "WorkOrder" ADD COLUMN "StatusPageId" text;--> statement-breakpoint
ALTER TABLE "WorkOrderPartLine" ADD COLUMN "PageId" text;--> statement-breakpoint
ALTER TABLE "WorkOrderServiceLine" ADD COLUMN "PageId" text;--> statement-breakpoint
ALTER TABLE "DocumentLogo" ADD CONSTRAINT "DocumentLogo_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
CREATE INDEX "Answer_CreatedAt_index" ON "Answer" USING btree ("CreatedAt");--> statement-breakpoint
CREATE INDEX "UsageEvent_CreatedAt_index" ON "UsageEvent" USING btree ("CreatedAt");--> statement-breakpoint
INSERT INTO "DocumentLogo" ("AccountId", "StoredName") SELECT "AccountId", "Content" FROM "DocumentSettings" WHERE "DocumentType" = 6;--> statement-breakpoint
DELETE FROM "DocumentSettings" WHERE "DocumentType" = 6;--> statement-breakpoint
ALTER TABLE "OrderHistoryEntry" DROP COLUMN "SessionId";--> statement-breakpoint
ALTER TABLE "WorkOrder" DROP COLUMN "StatusSessionId";--> statement-breakpoint
ALTER TABLE "WorkOrderPartLine" DROP COLUMN "SessionId";--> statement-breakpoint
ALTER TABLE "WorkOrderServiceLine" DROP COLUMN "SessionId";--> statement-breakpoint
UPDATE "AutoServiceClient" SET "Search" = translate("Search", 'авекмнорстух', 'abekmhopctyx');--> statement-breakpoint
UPDATE "WorkOrder" SET "Search" = translate("Search", 'авекмнорстух', 'abekmhopctyx');--> statement-breakpoint
ALTER TABLE "User" ADD COLUMN "Language" text;