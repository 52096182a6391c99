CREATE TABLE "KeyProof" (
	"Encrypted" text PRIMARY KEY NOT NULL
);--> statement-breakpoint
-- Hyphens and dots of plates no longer count, nor those of a model in the choice of vehicles: "AB-123-CD" is found by "AB123CD".
UPDATE "Vehicle" SET "Search" = translate("Search", '-.', '') WHERE "Search" ~ '[-.]';--> statement-breakpoint
-- In the texts of orders and clients the vehicles stand last.
UPDATE "WorkOrder" SET "Search" = left("Search", -length("Before")) || "After"
FROM (
  SELECT "Id",
    translate(lower(concat_ws(chr(10), replace("LicensePlate", ' ', ''), "VIN") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789') COLLATE "C" AS "Before",
    translate(lower(concat_ws(chr(10), translate("LicensePlate", ' -.', ''), "VIN") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789') COLLATE "C" AS "After"
  FROM "Vehicle" WHERE "LicensePlate" ~ '[-.]'
) vehicle
WHERE vehicle."Id" = "VehicleId" AND right("Search", length("Before")) = "Before";--> statement-breakpoint
UPDATE "AutoServiceClient" SET "Search" = left("Search", -length("Before")) || "After"
FROM (
  SELECT "ClientId",
    translate(lower(string_agg(concat_ws(chr(10), replace("LicensePlate", ' ', ''), "VIN"), chr(10) ORDER BY "Id") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789') COLLATE "C" AS "Before",
    translate(lower(string_agg(concat_ws(chr(10), translate("LicensePlate", ' -.', ''), "VIN"), chr(10) ORDER BY "Id") COLLATE "und-x-icu"), U&'ёавекмнорстухı٠١٢٣٤٥٦٧٨٩۰۱۲۳۴۵۶۷۸۹०१२३४५६७८९０１２３４５６７８９\0307', 'eabekmhopctyxi0123456789012345678901234567890123456789') COLLATE "C" AS "After"
  FROM "Vehicle" GROUP BY "ClientId" HAVING bool_or("LicensePlate" ~ '[-.]')
) owned
WHERE owned."ClientId" = "AutoServiceClient"."Id" AND right("Search", length("Before")) = "Before";--> statement-breakpoint
-- Nor does it matter on which keyboard a name was typed: "Müller" is "Muller", "Қасымов" is "Касымов" (records/markedLetters.ts).
UPDATE "Vehicle" SET "Search" = translate("Search", 'àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئәғқңөұүһіїєґўӣӯҳҷəىة''`´ʹʻʼʽ‘’·', 'aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااويaгkhoyyxииeгyиyxчeيه') WHERE "Search" ~ '[àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئәғқңөұүһіїєґўӣӯҳҷəىة''`´ʹʻʼʽ‘’·]';--> statement-breakpoint
UPDATE "WorkOrder" SET "Search" = translate("Search", 'àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئәғқңөұүһіїєґўӣӯҳҷəىة''`´ʹʻʼʽ‘’·', 'aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااويaгkhoyyxииeгyиyxчeيه') WHERE "Search" ~ '[àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئәғқңөұүһіїєґўӣӯҳҷəىة''`´ʹʻʼʽ‘’·]';--> statement-breakpoint
UPDATE "AutoServiceClient" SET "Search" = translate("Search", 'àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئәғқңөұүһіїєґўӣӯҳҷəىة''`´ʹʻʼʽ‘’·', 'aaaaaaceeeeiiiinooooouuuuyyaccegnrssssttuzzzاااويaгkhoyyxииeгyиyxчeيه') WHERE "Search" ~ '[àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئәғқңөұүһіїєґўӣӯҳҷəىة''`´ʹʻʼʽ‘’·]';
