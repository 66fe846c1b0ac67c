import { isSameJson } from '@core/store/is-same-json';
import type { RecordSchema } from '@core/store/record-schema';
import { isBlank } from '@lib/values/presence';
import type { OutgoingResource, WireRelationship, WireResource } from '../server/document';
import { resourcePath, type ServerRequest } from '../server/server';

/** Builds the request for a type's newest records. A create that got no response may be among them. */
export function searchFor(
  { attributes, relationships }: OutgoingResource,
  { fields, options, wireType }: RecordSchema,
): ServerRequest {
  const filter = Object.entries(options.knownBy ?? {}).map(([name, key]) => {
    const { wireKey = '' } = fields.get(name) ?? {};
    return [key, attributes[wireKey] ?? idsOf(relationships[wireKey])[0]];
  });
  // Some servers tell the id of a related record only if the request includes that record.
  const include = [
    ...new Set([...Object.keys(relationships), fields.get('createdBy')?.wireKey ?? []].flat()),
  ];

  return {
    path: resourcePath(wireType),
    query: { filter: Object.fromEntries(filter), include, sort: '-id', page: { limit: 100 } },
  };
}

/** Returns the values of `now` that differ from `before`. With `takesAdditions`, a value that is blank in `now` never differs. */
export function changesSince(
  before: Pick<WireResource, 'attributes' | 'relationships'>,
  now: OutgoingResource,
  takesAdditions = false,
): OutgoingResource | undefined {
  const attributes = Object.entries(now.attributes).filter(([key, value]) => {
    const held = before.attributes?.[key];
    const isOpen = isBlank(value === false ? held : value);
    return !isSameJson(plain(value), plain(held)) && !(takesAdditions && isOpen);
  });
  const relationships = Object.entries(now.relationships).filter(
    ([key, link]) =>
      !isSameJson(idsOf(link), idsOf(before.relationships?.[key])) &&
      !(takesAdditions && isBlank(idsOf(link))),
  );

  return attributes.length + relationships.length > 0
    ? { ...now, attributes: Object.fromEntries(attributes), relationships: Object.fromEntries(relationships) }
    : undefined;
}

/** Whether the server's record has all the sent values. A value that the response leaves out is not known, so it does not count. */
export function holdsAll(row: WireResource, sent: OutgoingResource): boolean {
  const isKnown =
    Object.keys(sent.attributes).every((key) => row.attributes?.[key] !== undefined) &&
    Object.keys(sent.relationships).every((key) => row.relationships?.[key]?.data !== undefined);

  return isKnown && !changesSince(row, sent);
}

function idsOf(link: WireRelationship | undefined): string[] {
  const references = [link?.data ?? []].flat();
  return references.map(({ id }) => id).toSorted();
}

/** Makes equal values comparable: "2030-05-14T07:00:00-05:00" and "2030-05-14T12:00:00.000Z", "5.0" and 5, or "" and null. */
function plain(value: unknown): unknown {
  if (isBlank(value)) return null;
  if (typeof value !== 'string') return value;
  if (/^\d{4}-\d\d-\d\dT/.test(value)) return Math.trunc(Date.parse(value) / 1000);
  return /^-?\d+(\.\d+)?$/.test(value) ? Number(value) : value.trim();
}
