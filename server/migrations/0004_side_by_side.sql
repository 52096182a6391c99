ALTER TABLE "Vehicle" ADD COLUMN "Name" text collate "und-x-icu" DEFAULT '' NOT NULL;--> statement-breakpoint
ALTER TABLE "Vehicle" ADD COLUMN "Search" text collate "C" DEFAULT '' NOT NULL;--> statement-breakpoint
ALTER TABLE "Letter" ADD COLUMN "UnreadThreadId" uuid;--> statement-breakpoint
ALTER TABLE "Letter" ADD CONSTRAINT "Letter_UnreadThreadId_SupportThread_Id_fk" FOREIGN KEY ("UnreadThreadId") REFERENCES "public"."SupportThread"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
CREATE INDEX "Vehicle_AccountId_Name_index" ON "Vehicle" USING btree ("AccountId","Name");--> statement-breakpoint
CREATE INDEX "Vehicle_Search" ON "Vehicle" USING gin ("AccountId","Search" gin_trgm_ops);--> statement-breakpoint
CREATE INDEX "Letter_UnreadThreadId_index" ON "Letter" USING btree ("UnreadThreadId");--> statement-breakpoint
ALTER TABLE "WorkOrder" DROP COLUMN "StatusPageId";--> statement-breakpoint
ALTER TABLE "WorkOrderPartLine" DROP COLUMN "PageId";--> statement-breakpoint
ALTER TABLE "WorkOrderServiceLine" DROP COLUMN "PageId";--> statement-breakpoint
UPDATE "AutoServiceClient" SET "Search" = translate("Search", U&'ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'i0123456789012345678901234567890123456789') WHERE "Search" ~ U&'[ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307]';--> statement-breakpoint
UPDATE "WorkOrder" SET "Search" = translate("Search", U&'ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'i0123456789012345678901234567890123456789') WHERE "Search" ~ U&'[ı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307]';--> statement-breakpoint
UPDATE "Vehicle" SET
  "Name" = left("Make" || ' ' || "Model", 500),
  "Search" = translate(lower(replace(concat("Make", "Model", "LicensePlate", chr(10), "Model", "LicensePlate", chr(10), "LicensePlate"), ' ', '') COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789') COLLATE "C"
FROM (SELECT model."Id", make."Name" AS "Make", model."Name" AS "Model" FROM "VehicleModel" model JOIN "VehicleMake" make ON make."Id" = model."MakeId") named
WHERE named."Id" = "Vehicle"."ModelId";