import type { App } from '@core/services/app';
import type { Reference, ResourceData } from '@core/store/resource-data';
import type { WireResource } from '../server/document';

export interface LoadContext {
  readonly app: App;
  /** Whether the request asked for this resource. False if the resource was only included. */
  readonly isPrimary: boolean;
  /** Returns the converted resource of this response to which a to-one points. */
  readonly find: (reference: Reference | Reference[] | null | undefined) => ResourceData | undefined;
  /** Stores another resource together with the response. No hooks run for it. */
  readonly add: (resource: ResourceData) => void;
}

/**
 * Functions that change a type's resources when they load. They are static members of the record
 * class, and subtypes inherit them.
 */
export interface LoadHooks {
  /** Can change the resource in the form in which the server sent it. */
  beforeLoad?(resource: WireResource, app: App): void;
  /** Can change the converted resource. Runs when the whole response is converted, before anything is stored. */
  afterLoad?(resource: ResourceData, context: LoadContext): void;
}
