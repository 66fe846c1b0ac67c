import type { RecordCatalog } from '@core/store/record-catalog';
import type { RecordSchema } from '@core/store/record-schema';
import type { Destination } from './response-reader';

/**
 * For a response to a query for one type. Its own resources become records of that type, and included ones become
 * light copies of the same folder.
 */
export function destinationOf(asked: RecordSchema, catalog: RecordCatalog, folder?: string): Destination {
  return (wireType) => {
    const resource = catalog.resourceOf(wireType);
    const isAsked =
      resource === asked.resource || (asked.options.hasUndeclaredSubtypes && !catalog.has(resource));

    return isAsked ? asked : catalog.copyIn(asked.folder ?? folder, resource);
  };
}

/** For a response to a request without a type. All resources become records of their full types. */
export function fullTypes(catalog: RecordCatalog): Destination {
  return (wireType) => catalog.schemaOrStandIn(catalog.resourceOf(wireType));
}
