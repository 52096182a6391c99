ALTER TABLE "Letter" ADD COLUMN "UnreadThreadId" uuid;--> statement-breakpoint
ALTER TABLE "Letter" ADD CONSTRAINT "Letter_UnreadThreadId_SupportThread_Id_fk" FOREIGN KEY ("UnreadThreadId") REFERENCES "public"."SupportThread"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
CREATE INDEX "Letter_UnreadThreadId_index" ON "Letter" USING btree ("UnreadThreadId");--> statement-breakpoint
ALTER TABLE "WorkOrder" DROP COLUMN "StatusPageId";--> statement-breakpoint
ALTER TABLE "WorkOrderPartLine" DROP COLUMN "PageId";--> statement-breakpoint
ALTER TABLE "WorkOrderServiceLine" DROP COLUMN "PageId";--> statement-breakpoint
UPDATE "AutoServiceClient" SET "Search" = translate("Search", U&'ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'i0123456789012345678901234567890123456789') WHERE "Search" ~ U&'[ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307]';--> statement-breakpoint
UPDATE "WorkOrder" SET "Search" = translate("Search", U&'ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'i0123456789012345678901234567890123456789') WHERE "Search" ~ U&'[ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307]';