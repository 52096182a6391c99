CREATE TABLE "BookingRequest" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Status" smallint DEFAULT 0 NOT NULL,
	"DesiredAt" timestamp(3) with time zone NOT NULL,
	"ClientName" text NOT NULL,
	"ClientPhone" text NOT NULL,
	"ServiceName" text NOT NULL,
	"VehicleInfo" text,
	"Notes" text,
	"ConvertedToOrderId" uuid,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "ServiceBundleItem" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"BundleId" uuid NOT NULL,
	"ServiceId" uuid,
	"PartName" text,
	"PartArticle" text,
	"DefaultQuantity" numeric(14, 2) NOT NULL,
	"DefaultPrice" numeric(14, 2),
	"SortOrder" integer NOT NULL
);
--> statement-breakpoint
CREATE TABLE "ServiceBundle" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Name" text NOT NULL,
	"Description" text,
	"IsActive" boolean NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "DiagnosticNode" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL,
	"SortOrder" integer NOT NULL
);
--> statement-breakpoint
CREATE TABLE "DocumentSettings" (
	"AccountId" uuid NOT NULL,
	"DocumentType" smallint NOT NULL,
	"Content" text NOT NULL
);
--> statement-breakpoint
CREATE TABLE "ServicePost" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL,
	"SortOrder" integer NOT NULL,
	"IsActive" boolean DEFAULT true NOT NULL
);
--> statement-breakpoint
CREATE TABLE "CatalogService" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "ClientSource" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL,
	"IsActive" boolean DEFAULT true NOT NULL
);
--> statement-breakpoint
CREATE TABLE "AutoServiceClient" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"ClientType" smallint NOT NULL,
	"LastName" text NOT NULL,
	"FirstName" text NOT NULL,
	"MiddleName" text,
	"FullNameGenitive" text,
	"OrganizationFullName" text,
	"OrganizationShortName" text,
	"INN" text,
	"KPP" text,
	"OGRN" text,
	"OGRNIP" text,
	"DirectorFullName" text,
	"DirectorFullNameGenitive" text,
	"DirectorPosition" text,
	"DirectorPositionGenitive" text,
	"DirectorGender" smallint,
	"LegalAddress" text,
	"ActsOnBasis" text,
	"BankName" text,
	"AccountNumber" text,
	"CorrespondentAccount" text,
	"BIK" text,
	"IsBudgetOrganization" boolean DEFAULT false NOT NULL,
	"PassportSeries" text,
	"PassportNumber" text,
	"PassportIssuedBy" text,
	"PassportIssuedAt" date,
	"PassportDivisionCode" text,
	"Phone" text collate "und-x-icu",
	"AdditionalPhone" text,
	"Notes" text,
	"SourceId" uuid,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	"Name" text collate "und-x-icu" GENERATED ALWAYS AS (
      left(case when "ClientType" = 1 then coalesce("OrganizationShortName", "OrganizationFullName", '')
      else btrim(regexp_replace("LastName" || ' ' || "FirstName" || ' ' || coalesce("MiddleName", ''), '\s+', ' ', 'g')) end, 500)) STORED NOT NULL,
	"Search" text collate "C" GENERATED ALWAYS AS (
      translate(lower((
        case when "ClientType" = 1 then '' else btrim(regexp_replace("LastName" || ' ' || "FirstName" || ' ' || coalesce("MiddleName", ''), '\s+', ' ', 'g')) end
        || chr(10) || coalesce("OrganizationShortName", '') || chr(10) || coalesce("OrganizationFullName", '')
        || chr(10) || coalesce("INN", '') || chr(10) || coalesce("Phone", '') || chr(10) || coalesce("AdditionalPhone", '')
        || chr(10) || regexp_replace(coalesce("Phone", ''), '\D', '', 'g') || chr(10) || regexp_replace(coalesce("AdditionalPhone", ''), '\D', '', 'g')
      ) collate "und-x-icu"), 'ё', 'е')) STORED NOT NULL
);
--> statement-breakpoint
CREATE TABLE "VehicleRecommendation" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"VehicleId" uuid NOT NULL,
	"Text" text NOT NULL,
	"DueAtMileage" integer,
	"DueAt" date,
	"CreatedByUserName" text,
	"CreatedInOrderId" uuid,
	"CompletedInOrderId" uuid,
	"CompletedAt" timestamp(3) with time zone,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "VehicleMake" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL
);
--> statement-breakpoint
CREATE TABLE "VehicleModel" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"MakeId" uuid NOT NULL,
	"Name" text collate "und-x-icu" NOT NULL
);
--> statement-breakpoint
CREATE TABLE "Vehicle" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"ClientId" uuid NOT NULL,
	"MakeId" uuid NOT NULL,
	"ModelId" uuid NOT NULL,
	"LicensePlate" text,
	"Year" integer,
	"VIN" text,
	"Mileage" integer,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "Master" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"FullName" text collate "und-x-icu" NOT NULL,
	"Phone" text NOT NULL,
	"PassportData" text,
	"Notes" text,
	"DeletedAt" timestamp(3) with time zone
);
--> statement-breakpoint
CREATE TABLE "WarehousePart" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"Article" text DEFAULT '' NOT NULL,
	"Brand" text DEFAULT '' NOT NULL,
	"Name" text NOT NULL,
	"SupplierCode" text DEFAULT '' NOT NULL,
	"OfferKey" text,
	"PurchasePrice" numeric(16, 4) NOT NULL,
	"OrderedQuantity" integer NOT NULL,
	"ReceivedQuantity" integer DEFAULT 0 NOT NULL,
	"CurrentQuantity" integer DEFAULT 0 NOT NULL,
	"OrderedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	"ReceivedAt" timestamp(3) with time zone,
	"OrderedForLineId" uuid
);
--> statement-breakpoint
CREATE TABLE "OrderDefect" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"OrderId" uuid NOT NULL,
	"Description" text NOT NULL,
	"Severity" smallint NOT NULL,
	"RecommendationText" text,
	"ConvertedToServiceLineId" uuid,
	"ConvertedToPartLineId" uuid,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "OrderDeposit" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"OrderId" uuid NOT NULL,
	"Amount" numeric(14, 2) NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "DiagnosticLine" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"OrderId" uuid NOT NULL,
	"NodeName" text NOT NULL,
	"Status" smallint NOT NULL,
	"Comment" text,
	"SortOrder" integer NOT NULL
);
--> statement-breakpoint
CREATE TABLE "OrderHistoryEntry" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"OrderId" uuid NOT NULL,
	"FieldName" text NOT NULL,
	"OldValue" text,
	"NewValue" text,
	"ChangedByUserName" text NOT NULL,
	"SessionId" uuid,
	"ChangedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "InspectionSheet" (
	"OrderId" uuid PRIMARY KEY NOT NULL,
	"Mileage" integer,
	"FuelLevel" smallint,
	"HasSpareWheel" boolean NOT NULL,
	"HasJack" boolean NOT NULL,
	"HasFirstAidKit" boolean NOT NULL,
	"HasFireExtinguisher" boolean NOT NULL,
	"HasWarningTriangle" boolean NOT NULL,
	"HasAudioSystem" boolean NOT NULL,
	"DamageNotes" text,
	"InteriorNotes" text,
	"ClientSignatureBase64" text
);
--> statement-breakpoint
CREATE TABLE "WorkOrder" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"AccountId" uuid NOT NULL,
	"OrderNumber" integer NOT NULL,
	"Status" smallint DEFAULT 0 NOT NULL,
	"ClientId" uuid,
	"VehicleId" uuid,
	"Notes" text,
	"ReceptionManagerId" uuid,
	"AssignedPostId" uuid,
	"PlannedStartAt" timestamp(3) with time zone,
	"PlannedDurationMinutes" integer,
	"WorkOrderNumber" text,
	"WorkOrderDate" date,
	"AcceptanceActNumber" text,
	"AcceptanceActDate" date,
	"InvoiceNumber" text,
	"InvoiceDate" date,
	"CompletionActNumber" text,
	"CompletionActDate" date,
	"ContractNumber" text,
	"ContractDate" date,
	"FinishedAt" timestamp(3) with time zone,
	"SalaryAt" timestamp(3) with time zone,
	"ClosedAt" timestamp(3) with time zone,
	"StatusChangedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	"StatusSessionId" uuid,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	"UpdatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL,
	"ClientName" text collate "und-x-icu",
	"Search" text collate "C" DEFAULT '' NOT NULL
);
--> statement-breakpoint
CREATE TABLE "WorkOrderPartLine" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"OrderId" uuid NOT NULL,
	"SortOrder" integer NOT NULL,
	"PartId" uuid,
	"HeldQuantity" integer DEFAULT 0 NOT NULL,
	"Article" text NOT NULL,
	"Brand" text NOT NULL,
	"Name" text NOT NULL,
	"SupplierCode" text NOT NULL,
	"OfferKey" text,
	"PurchasePrice" numeric(16, 4) NOT NULL,
	"SalePrice" numeric(16, 4) NOT NULL,
	"Quantity" integer NOT NULL,
	"MarkupPercent" integer NOT NULL,
	"SessionId" uuid,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "OrderPhoto" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"OrderId" uuid NOT NULL,
	"Kind" smallint NOT NULL,
	"OriginalFileName" text NOT NULL,
	"StoredName" text NOT NULL,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
CREATE TABLE "WorkOrderServiceLine" (
	"Id" uuid PRIMARY KEY NOT NULL,
	"OrderId" uuid NOT NULL,
	"SortOrder" integer NOT NULL,
	"ServiceId" uuid NOT NULL,
	"ServiceName" text NOT NULL,
	"ClientPricingMode" smallint NOT NULL,
	"ClientPrice" numeric(16, 4),
	"ClientQuantity" numeric(16, 4),
	"ClientHourlyRate" numeric(16, 4),
	"ClientHours" numeric(16, 4),
	"MasterId" uuid,
	"MasterPricingMode" smallint NOT NULL,
	"MasterPrice" numeric(16, 4),
	"MasterQuantity" numeric(16, 4),
	"MasterHourlyRate" numeric(16, 4),
	"MasterHours" numeric(16, 4),
	"MasterPercent" smallint,
	"SessionId" uuid,
	"CreatedAt" timestamp(3) with time zone DEFAULT now() NOT NULL
);
--> statement-breakpoint
ALTER TABLE "Account" ADD COLUMN "LastOrderNumber" integer DEFAULT 0 NOT NULL;--> statement-breakpoint
ALTER TABLE "BookingRequest" ADD CONSTRAINT "BookingRequest_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "BookingRequest" ADD CONSTRAINT "BookingRequest_ConvertedToOrderId_WorkOrder_Id_fk" FOREIGN KEY ("ConvertedToOrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "ServiceBundleItem" ADD CONSTRAINT "ServiceBundleItem_BundleId_ServiceBundle_Id_fk" FOREIGN KEY ("BundleId") REFERENCES "public"."ServiceBundle"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "ServiceBundleItem" ADD CONSTRAINT "ServiceBundleItem_ServiceId_CatalogService_Id_fk" FOREIGN KEY ("ServiceId") REFERENCES "public"."CatalogService"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "ServiceBundle" ADD CONSTRAINT "ServiceBundle_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "DiagnosticNode" ADD CONSTRAINT "DiagnosticNode_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "DocumentSettings" ADD CONSTRAINT "DocumentSettings_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "ServicePost" ADD CONSTRAINT "ServicePost_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "CatalogService" ADD CONSTRAINT "CatalogService_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "ClientSource" ADD CONSTRAINT "ClientSource_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "AutoServiceClient" ADD CONSTRAINT "AutoServiceClient_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "AutoServiceClient" ADD CONSTRAINT "AutoServiceClient_SourceId_ClientSource_Id_fk" FOREIGN KEY ("SourceId") REFERENCES "public"."ClientSource"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "VehicleRecommendation" ADD CONSTRAINT "VehicleRecommendation_VehicleId_Vehicle_Id_fk" FOREIGN KEY ("VehicleId") REFERENCES "public"."Vehicle"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "VehicleRecommendation" ADD CONSTRAINT "VehicleRecommendation_CreatedInOrderId_WorkOrder_Id_fk" FOREIGN KEY ("CreatedInOrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "VehicleRecommendation" ADD CONSTRAINT "VehicleRecommendation_CompletedInOrderId_WorkOrder_Id_fk" FOREIGN KEY ("CompletedInOrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "VehicleModel" ADD CONSTRAINT "VehicleModel_MakeId_VehicleMake_Id_fk" FOREIGN KEY ("MakeId") REFERENCES "public"."VehicleMake"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "Vehicle" ADD CONSTRAINT "Vehicle_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "Vehicle" ADD CONSTRAINT "Vehicle_ClientId_AutoServiceClient_Id_fk" FOREIGN KEY ("ClientId") REFERENCES "public"."AutoServiceClient"("Id") ON DELETE cascade ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "Vehicle" ADD CONSTRAINT "Vehicle_MakeId_VehicleMake_Id_fk" FOREIGN KEY ("MakeId") REFERENCES "public"."VehicleMake"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "Vehicle" ADD CONSTRAINT "Vehicle_ModelId_VehicleModel_Id_fk" FOREIGN KEY ("ModelId") REFERENCES "public"."VehicleModel"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "Master" ADD CONSTRAINT "Master_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WarehousePart" ADD CONSTRAINT "WarehousePart_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "OrderDefect" ADD CONSTRAINT "OrderDefect_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "OrderDefect" ADD CONSTRAINT "OrderDefect_ConvertedToServiceLineId_WorkOrderServiceLine_Id_fk" FOREIGN KEY ("ConvertedToServiceLineId") REFERENCES "public"."WorkOrderServiceLine"("Id") ON DELETE set null ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "OrderDefect" ADD CONSTRAINT "OrderDefect_ConvertedToPartLineId_WorkOrderPartLine_Id_fk" FOREIGN KEY ("ConvertedToPartLineId") REFERENCES "public"."WorkOrderPartLine"("Id") ON DELETE set null ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "OrderDeposit" ADD CONSTRAINT "OrderDeposit_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "DiagnosticLine" ADD CONSTRAINT "DiagnosticLine_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "OrderHistoryEntry" ADD CONSTRAINT "OrderHistoryEntry_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "InspectionSheet" ADD CONSTRAINT "InspectionSheet_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrder" ADD CONSTRAINT "WorkOrder_AccountId_Account_Id_fk" FOREIGN KEY ("AccountId") REFERENCES "public"."Account"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrder" ADD CONSTRAINT "WorkOrder_ClientId_AutoServiceClient_Id_fk" FOREIGN KEY ("ClientId") REFERENCES "public"."AutoServiceClient"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrder" ADD CONSTRAINT "WorkOrder_VehicleId_Vehicle_Id_fk" FOREIGN KEY ("VehicleId") REFERENCES "public"."Vehicle"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrder" ADD CONSTRAINT "WorkOrder_ReceptionManagerId_Master_Id_fk" FOREIGN KEY ("ReceptionManagerId") REFERENCES "public"."Master"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrder" ADD CONSTRAINT "WorkOrder_AssignedPostId_ServicePost_Id_fk" FOREIGN KEY ("AssignedPostId") REFERENCES "public"."ServicePost"("Id") ON DELETE set null ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrderPartLine" ADD CONSTRAINT "WorkOrderPartLine_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrderPartLine" ADD CONSTRAINT "WorkOrderPartLine_PartId_WarehousePart_Id_fk" FOREIGN KEY ("PartId") REFERENCES "public"."WarehousePart"("Id") ON DELETE set null ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "OrderPhoto" ADD CONSTRAINT "OrderPhoto_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrderServiceLine" ADD CONSTRAINT "WorkOrderServiceLine_OrderId_WorkOrder_Id_fk" FOREIGN KEY ("OrderId") REFERENCES "public"."WorkOrder"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrderServiceLine" ADD CONSTRAINT "WorkOrderServiceLine_ServiceId_CatalogService_Id_fk" FOREIGN KEY ("ServiceId") REFERENCES "public"."CatalogService"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
ALTER TABLE "WorkOrderServiceLine" ADD CONSTRAINT "WorkOrderServiceLine_MasterId_Master_Id_fk" FOREIGN KEY ("MasterId") REFERENCES "public"."Master"("Id") ON DELETE no action ON UPDATE no action;--> statement-breakpoint
CREATE INDEX "BookingRequest_AccountId_CreatedAt_index" ON "BookingRequest" USING btree ("AccountId","CreatedAt");--> statement-breakpoint
CREATE INDEX "BookingRequest_AccountId_Status_index" ON "BookingRequest" USING btree ("AccountId","Status");--> statement-breakpoint
CREATE INDEX "ServiceBundleItem_BundleId_index" ON "ServiceBundleItem" USING btree ("BundleId");--> statement-breakpoint
CREATE INDEX "ServiceBundleItem_ServiceId_index" ON "ServiceBundleItem" USING btree ("ServiceId");--> statement-breakpoint
CREATE INDEX "ServiceBundle_AccountId_index" ON "ServiceBundle" USING btree ("AccountId");--> statement-breakpoint
CREATE INDEX "DiagnosticNode_AccountId_index" ON "DiagnosticNode" USING btree ("AccountId");--> statement-breakpoint
CREATE UNIQUE INDEX "DocumentSettings_AccountId_DocumentType_index" ON "DocumentSettings" USING btree ("AccountId","DocumentType");--> statement-breakpoint
CREATE UNIQUE INDEX "ServicePost_Name" ON "ServicePost" USING btree ("AccountId",lower("Name"));--> statement-breakpoint
CREATE INDEX "CatalogService_AccountId_Name_Id_index" ON "CatalogService" USING btree ("AccountId","Name","Id");--> statement-breakpoint
CREATE INDEX "ClientSource_AccountId_index" ON "ClientSource" USING btree ("AccountId");--> statement-breakpoint
CREATE INDEX "AutoServiceClient_AccountId_index" ON "AutoServiceClient" USING btree ("AccountId");--> statement-breakpoint
CREATE INDEX "AutoServiceClient_AccountId_Name_Id_index" ON "AutoServiceClient" USING btree ("AccountId","Name","Id");--> statement-breakpoint
CREATE INDEX "AutoServiceClient_AccountId_ClientType_Name_Id_index" ON "AutoServiceClient" USING btree ("AccountId","ClientType","Name","Id");--> statement-breakpoint
CREATE INDEX "AutoServiceClient_AccountId_Phone_Id_index" ON "AutoServiceClient" USING btree ("AccountId","Phone","Id");--> statement-breakpoint
CREATE INDEX "AutoServiceClient_PhoneDescending" ON "AutoServiceClient" USING btree ("AccountId","Phone" DESC NULLS LAST,"Id" DESC NULLS FIRST);--> statement-breakpoint
CREATE INDEX "AutoServiceClient_AccountId_CreatedAt_Id_index" ON "AutoServiceClient" USING btree ("AccountId","CreatedAt","Id");--> statement-breakpoint
CREATE INDEX "AutoServiceClient_Search" ON "AutoServiceClient" USING gin ("AccountId","Search" gin_trgm_ops);--> statement-breakpoint
CREATE INDEX "AutoServiceClient_SourceId_index" ON "AutoServiceClient" USING btree ("SourceId");--> statement-breakpoint
CREATE INDEX "VehicleRecommendation_VehicleId_index" ON "VehicleRecommendation" USING btree ("VehicleId");--> statement-breakpoint
CREATE INDEX "VehicleRecommendation_CreatedInOrderId_index" ON "VehicleRecommendation" USING btree ("CreatedInOrderId");--> statement-breakpoint
CREATE INDEX "VehicleRecommendation_CompletedInOrderId_index" ON "VehicleRecommendation" USING btree ("CompletedInOrderId");--> statement-breakpoint
CREATE UNIQUE INDEX "VehicleMake_Name" ON "VehicleMake" USING btree (lower("Name"));--> statement-breakpoint
CREATE UNIQUE INDEX "VehicleModel_Name" ON "VehicleModel" USING btree ("MakeId",lower("Name"));--> statement-breakpoint
CREATE INDEX "Vehicle_ClientId_index" ON "Vehicle" USING btree ("ClientId");--> statement-breakpoint
CREATE INDEX "Vehicle_AccountId_index" ON "Vehicle" USING btree ("AccountId");--> statement-breakpoint
CREATE INDEX "Vehicle_VIN" ON "Vehicle" USING btree ("AccountId",upper("VIN"));--> statement-breakpoint
CREATE INDEX "Master_AccountId_index" ON "Master" USING btree ("AccountId");--> statement-breakpoint
CREATE INDEX "WarehousePart_AccountId_OrderedAt_index" ON "WarehousePart" USING btree ("AccountId","OrderedAt");--> statement-breakpoint
CREATE INDEX "OrderDefect_OrderId_index" ON "OrderDefect" USING btree ("OrderId");--> statement-breakpoint
CREATE INDEX "OrderDefect_ConvertedToServiceLineId_index" ON "OrderDefect" USING btree ("ConvertedToServiceLineId");--> statement-breakpoint
CREATE INDEX "OrderDefect_ConvertedToPartLineId_index" ON "OrderDefect" USING btree ("ConvertedToPartLineId");--> statement-breakpoint
CREATE INDEX "OrderDeposit_OrderId_index" ON "OrderDeposit" USING btree ("OrderId");--> statement-breakpoint
CREATE INDEX "DiagnosticLine_OrderId_index" ON "DiagnosticLine" USING btree ("OrderId");--> statement-breakpoint
CREATE INDEX "OrderHistoryEntry_OrderId_ChangedAt_index" ON "OrderHistoryEntry" USING btree ("OrderId","ChangedAt");--> statement-breakpoint
CREATE UNIQUE INDEX "WorkOrder_Number" ON "WorkOrder" USING btree ("AccountId","OrderNumber");--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_CreatedAt_Id_index" ON "WorkOrder" USING btree ("AccountId","CreatedAt","Id");--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_UpdatedAt_Id_index" ON "WorkOrder" USING btree ("AccountId","UpdatedAt","Id");--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_Status_CreatedAt_Id_index" ON "WorkOrder" USING btree ("AccountId","Status","CreatedAt","Id");--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_ClientName_Id_index" ON "WorkOrder" USING btree ("AccountId","ClientName","Id");--> statement-breakpoint
CREATE INDEX "WorkOrder_ClientName_backwards" ON "WorkOrder" USING btree ("AccountId","ClientName" DESC NULLS LAST,"Id" DESC NULLS FIRST);--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_PlannedStartAt_index" ON "WorkOrder" USING btree ("AccountId","PlannedStartAt");--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_FinishedAt_index" ON "WorkOrder" USING btree ("AccountId","FinishedAt");--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_SalaryAt_index" ON "WorkOrder" USING btree ("AccountId","SalaryAt");--> statement-breakpoint
CREATE INDEX "WorkOrder_AccountId_ClosedAt_index" ON "WorkOrder" USING btree ("AccountId","ClosedAt");--> statement-breakpoint
CREATE INDEX "WorkOrder_ClientId_index" ON "WorkOrder" USING btree ("ClientId");--> statement-breakpoint
CREATE INDEX "WorkOrder_VehicleId_index" ON "WorkOrder" USING btree ("VehicleId");--> statement-breakpoint
CREATE INDEX "WorkOrder_AssignedPostId_index" ON "WorkOrder" USING btree ("AssignedPostId");--> statement-breakpoint
CREATE INDEX "WorkOrder_Search" ON "WorkOrder" USING gin ("AccountId","Search" gin_trgm_ops);--> statement-breakpoint
CREATE INDEX "WorkOrderPartLine_OrderId_index" ON "WorkOrderPartLine" USING btree ("OrderId");--> statement-breakpoint
CREATE INDEX "WorkOrderPartLine_PartId_index" ON "WorkOrderPartLine" USING btree ("PartId");--> statement-breakpoint
CREATE INDEX "OrderPhoto_OrderId_index" ON "OrderPhoto" USING btree ("OrderId");--> statement-breakpoint
CREATE INDEX "WorkOrderServiceLine_OrderId_index" ON "WorkOrderServiceLine" USING btree ("OrderId");--> statement-breakpoint
CREATE INDEX "WorkOrderServiceLine_MasterId_index" ON "WorkOrderServiceLine" USING btree ("MasterId");--> statement-breakpoint
CREATE INDEX "WorkOrderServiceLine_ServiceId_index" ON "WorkOrderServiceLine" USING btree ("ServiceId");--> statement-breakpoint
ALTER TABLE "EmailLink" DROP COLUMN "UsedAt";