/** Server-computed values, by the server's own keys. */
export type Meta = Readonly<Record<string, unknown>>;

export interface Reference {
  type: string;
  id: string;
}

/** A resource as the store takes it in: fields by their names in the record, values converted. */
export interface ResourceData extends Reference {
  /** Without the attributes that the response lacks. */
  attributes: Record<string, unknown>;
  relationships: Record<string, Reference | Reference[] | null | undefined>;
  links?: Record<string, string>;
  meta?: Meta;
}
