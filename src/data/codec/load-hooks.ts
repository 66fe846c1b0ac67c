import type { App } from '@core/services/app';
import type { Reference, ResourceData } from '@core/store/resource-data';
import type { WireResource } from '../server/document';

export interface LoadContext {
  readonly app: App;
  /** Whether the resource was asked for, rather than included. */
  readonly isPrimary: boolean;
  /** The converted resource of this response that a to-one entry points at. */
  readonly find: (reference: Reference | Reference[] | null | undefined) => ResourceData | undefined;
  /** Stores a further resource with the response. No hooks run for it. */
  readonly add: (resource: ResourceData) => void;
}

/** A type's own rules on load: static members of its class, which subtypes inherit. */
export interface LoadHooks {
  /** May change the resource as the server sent it. */
  beforeLoad?(resource: WireResource, app: App): void;
  /** May change the converted resource, once the whole response is converted and before any of it is stored. */
  afterLoad?(resource: ResourceData, context: LoadContext): void;
}
