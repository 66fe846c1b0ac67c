/** Every record type by name. `npm run generate` fills it from the declarations. */
export interface RecordTypes {}

export type RecordName = keyof RecordTypes;

/** The record class for a type's name: `RecordOf<'job-site'>`. */
export type RecordOf<Name extends RecordName> = RecordTypes[Name];
