UPDATE "AutoServiceClient" SET "Search" = translate("Search", 'авекмнорстух', 'abekmhopctyx');--> statement-breakpoint
UPDATE "WorkOrder" SET "Search" = translate("Search", 'авекмнорстух', 'abekmhopctyx');
