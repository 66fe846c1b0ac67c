import type { Meta } from '@core/store/resource-data';

export interface WireReference {
  type: string;
  id: string;
}

export interface WireRelationship {
  data?: WireReference | WireReference[] | null;
  links?: { self?: string; related?: string | { href: string } };
}

export interface WireResource extends WireReference {
  attributes?: Record<string, unknown>;
  relationships?: Record<string, WireRelationship | undefined>;
  meta?: Meta;
}

export interface WireDocument<Data = WireResource | WireResource[] | null> {
  data: Data;
  included?: WireResource[];
  meta?: Meta;
  links?: { next?: unknown } | null;
}

export function namesNextPage({ links }: WireDocument): boolean {
  return Boolean(links?.next);
}

/** The resource that a save sends. A new record has no `id`. */
export interface OutgoingResource {
  type: string;
  id?: string;
  attributes: Record<string, unknown>;
  relationships: Record<string, { data: WireReference | WireReference[] | null } | undefined>;
}
