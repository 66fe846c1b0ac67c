/** Server-computed values, by the server's own keys. */
export type Meta = Readonly<Record<string, unknown>>;

export interface Reference {
  /** A record type's name. */
  type: string;
  id: string;
}

/** A resource as the store takes it in: fields by their names in the record, values converted. */
export interface ResourceData extends Reference {
  /** One that did not come is absent or `undefined`. */
  attributes: Record<string, unknown>;
  relationships: Record<string, Reference | Reference[] | null | undefined>;
  /** Where each relationship can be loaded. */
  links?: Record<string, string>;
  meta?: Meta;
  /** What transformed attributes were made from. Their objects cannot be compared, but this can. */
  wireValues?: Record<string, unknown>;
}
