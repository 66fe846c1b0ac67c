import type { RecordCatalog } from '@core/store/record-catalog';
import type { RecordSchema } from '@core/store/record-schema';
import type { Destination } from './response-reader';

/** A response asked for one type: its own resource lands in that type, and the others in its folder's copies. */
export function destinationOf(asked: RecordSchema, catalog: RecordCatalog, folder?: string): Destination {
  return (wireType) => {
    const resource = catalog.resourceOf(wireType);
    const isAsked =
      resource === asked.resource || (asked.options.hasUndeclaredSubtypes && !catalog.has(resource));

    return isAsked ? asked : catalog.copyIn(asked.folder ?? folder, resource);
  };
}

/** A response that no type was asked for lands in the full types. */
export function fullTypes(catalog: RecordCatalog): Destination {
  return (wireType) => catalog.schemaOrStandIn(catalog.resourceOf(wireType));
}
