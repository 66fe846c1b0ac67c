import { Calendar } from '../database/calendar';
import { Database } from '../database/database';
import type { KnownNames } from '../schema/known-names';
import type { TypeDeclaration } from '../schema/resource-type';
import { Schema } from '../schema/schema';
import type { CrawlHints } from './crawl-hints';
import type { Endpoint } from './endpoint';
import { Random } from './random';
import type { Resource } from './resource';
import { RuleBook } from './rule-book';
import { inSeedingOrder, type Seed } from './seed';

export type Definition = Seed | Resource | Endpoint | CrawlHints;

/** A seeded database with the rules that serve it. Each server works on a copy of the data. */
export interface Company {
  readonly db: Database;
  readonly rules: RuleBook;
  readonly endpoints: readonly Endpoint[];
  readonly crawlHints: readonly CrawlHints[];
  /** The names that the server accepts. If left out, it accepts every declared name. */
  readonly names?: KnownNames;
}

export interface SeedOptions {
  now?: Date;
  scale?: string;
}

export function buildCompany(
  declarations: readonly TypeDeclaration[],
  definitions: readonly Definition[],
  { now = new Date(), scale = '' }: SeedOptions = {},
): Company {
  const resources = definitions.filter((definition) => definition.kind === 'resource');
  const rules = new RuleBook(resources);
  const schema = new Schema([
    ...declarations,
    ...resources.flatMap(({ type, rules: { declares } }) => (declares ? [{ type, ...declares }] : [])),
  ]);

  const calendar = new Calendar(() => now);
  const db = new Database(schema, calendar, (type, key) => rules.of(type).computed[key]);

  for (const { name, run } of inSeedingOrder(
    definitions.filter((definition) => definition.kind === 'seed'),
  )) {
    try {
      run({ db, calendar, scale, random: new Random(name) });
    } catch (cause) {
      throw new Error(`The seed "${name}" failed. ${String(cause)}`, { cause });
    }
  }

  return {
    db,
    rules,
    endpoints: definitions.filter((definition) => definition.kind === 'endpoint'),
    crawlHints: definitions.filter((definition) => definition.kind === 'crawl-hints'),
  };
}
