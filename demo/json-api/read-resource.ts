import { wireTypeOf } from '@core/store/names';
import { isJsonObject } from '@lib/values/objects';
import type { Row, Rows, Values } from '../database/row';
import { badRequest, invalid, Refusal } from '../engine/refusal';
import type { RuleBook } from '../engine/rule-book';
import { fieldKeyOf, type Relationship, type ResourceType } from '../schema/resource-type';

const SET_BY_SERVER = new Set(['created-at', 'updated-at']);

type JsonObject = Record<string, unknown>;

/** The primary data of a create or an update. */
export function dataOf(body: unknown): JsonObject {
  if (!isJsonObject(body) || !isJsonObject(body.data))
    throw badRequest('The body must hold a resource under "data".');
  return body.data;
}

/** Returns the more specific of two types: that of the address, and that of the body. Throws if neither is a subtype of the other. */
export function typeOfData(data: JsonObject, addressed: ResourceType, db: Rows): ResourceType {
  if (typeof data.type !== 'string') throw badRequest('The resource must have a "type".');
  if (!addressed.isAbstract && db.schema.family(data.type).includes(addressed)) return addressed;

  const given = db.schema.find(data.type);
  if (given?.isAbstract === false && db.schema.family(addressed.type).includes(given)) return given;
  throw new Refusal(409, [{ detail: `"${data.type}" does not belong under "${addressed.type}".` }]);
}

export function valuesOfData(data: JsonObject, type: ResourceType, db: Rows, rules: RuleBook): Values {
  const { computed, personal, all } = rules.of(type);
  const values: JsonObject = {};

  for (const [name, value] of entriesOf(data, 'attributes')) {
    const key = fieldKeyOf(type, name);
    if (!key || !type.attributes.has(key)) throw badRequest(`${type.type} has no attribute "${name}".`);
    if (!(key in computed || key in personal || SET_BY_SERVER.has(key))) values[key] = value;
  }

  for (const [name, entry] of entriesOf(data, 'relationships')) {
    const relationship = type.relationships.get(fieldKeyOf(type, name) ?? name);
    if (!relationship) throw badRequest(`${type.type} has no relationship "${name}".`);
    if (!(relationship.key in computed)) values[relationship.key] = linkageOf(entry, relationship, db);
    else if (all.some(({ choosable }) => choosable?.includes(relationship.key)))
      values[`_${relationship.key}`] = linkageOf(entry, relationship, db)[0]?.reference ?? null;
  }

  return values;
}

export function linkageOf(entry: unknown, { key, isMany, target }: Relationship, db: Rows): Row[] {
  if (!isJsonObject(entry) || entry.data === undefined || Array.isArray(entry.data) !== isMany) {
    throw badRequest(
      `"${key}" must hold ${isMany ? 'a list of identifiers' : 'one identifier'} under "data".`,
    );
  }

  return [entry.data ?? []].flat().map((link: unknown) => {
    const { type, id } = isJsonObject(link) ? link : {};
    if (typeof type !== 'string' || (typeof id !== 'string' && typeof id !== 'number')) {
      throw badRequest(`Each identifier of "${key}" must have a "type" and an "id".`);
    }

    // A singular type is accepted too, because that is how an incident names its shift.
    const row = db.find(type, id) ?? db.find(wireTypeOf(type), id);
    if (!row) throw invalid({ [key]: `${type} ${id} does not exist` });

    // The given type name must fit too: "tenders" is refused if the relationship takes only a branch's tenders.
    for (const given of [row.schema, db.schema.find(type)]) {
      if (given && !db.schema.admits(target, given))
        throw invalid({ [key]: `takes ${target}, not ${given.type}` });
    }
    return row;
  });
}

function entriesOf(data: JsonObject, member: string): [string, unknown][] {
  const value = data[member] ?? {};
  if (!isJsonObject(value)) throw badRequest(`"${member}" must be an object.`);
  return Object.entries(value);
}
