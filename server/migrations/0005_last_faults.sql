CREATE TABLE "KeyProof" (
	"Encrypted" text PRIMARY KEY NOT NULL
);
