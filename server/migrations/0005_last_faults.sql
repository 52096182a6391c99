CREATE TABLE "KeyProof" (
	"Encrypted" text PRIMARY KEY NOT NULL
);--> statement-breakpoint
-- Searches no longer tell "ü" from "u", nor "أ" from "ا" (records/markedLetters.ts): the stored search texts follow.
UPDATE "AutoServiceClient" SET "Search" = translate("Search", 'àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ', 'aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااوي') WHERE "Search" ~ '[àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ]';--> statement-breakpoint
UPDATE "WorkOrder" SET "Search" = translate("Search", 'àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ', 'aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااوي') WHERE "Search" ~ '[àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ]';--> statement-breakpoint
UPDATE "Vehicle" SET "Search" = translate("Search", 'àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ', 'aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااوي') WHERE "Search" ~ '[àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ]';--> statement-breakpoint
-- Hyphens and dots of plates no longer count ("AB-123-CD" is found by "AB123CD"), nor those of a model in the choice of vehicles.
UPDATE "Vehicle" SET "Search" = translate("Search", '-.', '') WHERE "Search" ~ '[-.]';--> statement-breakpoint
-- In the texts of clients and orders the vehicles stand last.
UPDATE "WorkOrder" SET "Search" = left("Search", -length("Before")) || "After"
FROM (
  SELECT "Id", translate(lower(concat_ws(chr(10), replace("LicensePlate", ' ', ''), "VIN") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااوي') COLLATE "C" AS "Before",
    translate(lower(concat_ws(chr(10), translate("LicensePlate", ' -.', ''), "VIN") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااوي') COLLATE "C" AS "After"
  FROM "Vehicle" WHERE "LicensePlate" ~ '[-.]'
) named
WHERE named."Id" = "VehicleId" AND right("Search", length("Before")) = "Before";--> statement-breakpoint
UPDATE "AutoServiceClient" SET "Search" = left("Search", -length("Before")) || "After"
FROM (
  SELECT "ClientId", translate(lower(string_agg(concat_ws(chr(10), replace("LicensePlate", ' ', ''), "VIN"), chr(10) ORDER BY "Id") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااوي') COLLATE "C" AS "Before",
    translate(lower(string_agg(concat_ws(chr(10), translate("LicensePlate", ' -.', ''), "VIN"), chr(10) ORDER BY "Id") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااوي') COLLATE "C" AS "After"
  FROM "Vehicle" GROUP BY "ClientId" HAVING bool_or("LicensePlate" ~ '[-.]')
) named
WHERE named."ClientId" = "AutoServiceClient"."Id" AND right("Search", length("Before")) = "Before";
