import type { Row } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import type { Company } from '@demo/engine/company';
import { Random } from '@demo/engine/random';
import type { DemoServer } from '@demo/server/demo-server';
import { crawlOptions } from './crawl-options';

interface Resource {
  type: string;
  id: string;
  attributes?: Record<string, unknown>;
  relationships?: Record<string, { data?: unknown }>;
}

interface WireDocument {
  data?: Resource | Resource[] | null;
  included?: Resource[];
}

/** Fields that even the oldest records have, apart from those that the server demands of a new one. */
const NEVER_MISSING =
  /^(name|company-name|title|number|code|slug|values)$|(^|-)(status|kind|type|start-(at|on|time))$/;

/** Chosen from a list of the server's, which may have grown since this client was built. */
const CHOSEN = /(^|-)(status|kind|type|reason|method|severity)$/;
const CODE = /^[a-z]+(_[a-z]+)*$/;

/** Some of these are deleted while others still name them, or are not for everybody to see. */
const MAY_BE_GONE = [
  'users',
  'laborers',
  'trailers',
  'tractors',
  'equipments',
  'material-types',
  'cost-codes',
];

/**
 * Has the server send its data as years of imports, and a newer server, leave them: half of a record's values are missing,
 * decimals are texts, a kind is unknown, what a record names is gone. The same seed makes the same faults, and a record has
 * the same ones in every response. The rows in `named` exist, but have gaps too.
 */
export function answerDirtily(demo: DemoServer, { rules }: Company, named: readonly Row[]): void {
  const { db, fetch } = demo;
  const user = db.get('users', DEMO_USERS[crawlOptions.user ?? 'admin'].id).handle;
  const neverGone = new Set([user, ...named.map(({ handle }) => handle)]);
  const chance = (subject: string, share: number) =>
    new Random(`${crawlOptions.seed ?? 1} ${subject}`).chance(share);

  const isGone = (type: string, id: string) =>
    MAY_BE_GONE.includes(type) && !neverGone.has(`${type}/${id}`) && chance(`gone ${type}/${id}`, 0.05);

  const isMissing = (type: string, id: string, key: string) =>
    !NEVER_MISSING.test(key) &&
    !rules.of(db.schema.get(type)).all.some(({ required }) => required?.includes(key)) &&
    chance(`${type}/${id} ${key}`, chance(`${type}/${id}`, 0.25) ? 0.5 : 0.05);

  function dirtied(resource: Resource): Resource {
    const { type, id, attributes = {}, relationships = {} } = resource;
    if (`${type}/${id}` === user) return resource;

    const values = Object.entries(attributes).map(([key, value]) => {
      if (typeof value === 'boolean') return [key, value];
      if (isMissing(type, id, key)) return [key, null];
      if (typeof value === 'number') return [key, String(value)];

      const isUnknown =
        CHOSEN.test(key) && CODE.test(String(value)) && chance(`new ${type}/${id} ${key}`, 0.2);
      return [key, isUnknown ? 'newly_invented' : value];
    });

    const links = Object.entries(relationships).map(([key, link]) => {
      const namesOne = link.data && !Array.isArray(link.data);
      const isCut = namesOne && isMissing(type, id, key) && isOptional(db.all(type), key);
      return [key, isCut ? { ...link, data: null } : link];
    });
    return { ...resource, attributes: Object.fromEntries(values), relationships: Object.fromEntries(links) };
  }

  Object.assign(demo, {
    async fetch(request: Request): Promise<Response> {
      const [, type = '', id = ''] = /^\/v1\/([\w-]+)\/(\d+)/.exec(new URL(request.url).pathname) ?? [];
      if (isGone(type, id)) return Response.json({ errors: [{ detail: 'Not found.' }] }, { status: 404 });

      const response = await fetch(request);
      const document: WireDocument | null = await response
        .clone()
        .json()
        .catch(() => null);
      if (!document?.data) return response;

      const { data, included = [] } = document;
      const stays = (resource: Resource) => !isGone(resource.type, resource.id);
      return Response.json(
        {
          ...document,
          data: Array.isArray(data) ? data.filter(stays).map(dirtied) : dirtied(data),
          included: included.filter(stays).map(dirtied),
        },
        response,
      );
    },
  });
}

/** A link that every seeded row has may be one that the server demands. */
function isOptional(rows: readonly Row[], key: string): boolean {
  return rows.some((row) => !row.one(key));
}
