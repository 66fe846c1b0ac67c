/** Values that the server computes, by the server's own keys. */
export type Meta = Readonly<Record<string, unknown>>;

export interface Reference {
  type: string;
  id: string;
}

/** A resource in the form that the store reads: fields have their names in the record, and values are converted. */
export interface ResourceData extends Reference {
  /** Only the attributes that the response contains. */
  attributes: Record<string, unknown>;
  relationships: Record<string, Reference | Reference[] | null | undefined>;
  links?: Record<string, string>;
  meta?: Meta;
}
