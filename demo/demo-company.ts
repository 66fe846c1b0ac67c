import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import { RecordCatalog } from '@core/store/record-catalog';
import { buildCompany, type Company, type Definition, type SeedOptions } from './engine/company';
import { declarationsOfRecords } from './schema/declarations-of-records';
import { KnownNames } from './schema/known-names';
import KNOWN_NAMES from './schema/known-names.txt?raw';

const domainModules = import.meta.glob<Record<string, unknown>>(['./domains/**/*.ts', '!**/*.test.ts'], {
  eager: true,
});

const KINDS: readonly unknown[] = [
  'seed',
  'resource',
  'endpoint',
  'crawl-hints',
] satisfies Definition['kind'][];

/** Every seed, resource, endpoint and crawl hint that a file under `domains/` exports, alone or in a list. */
export function domainDefinitions(): Definition[] {
  const exported = Object.values(domainModules).flatMap((exports) => Object.values(exports).flat());
  return [...new Set(exported.filter(isDefinition))];
}

export function seedDemoCompany(options?: SeedOptions): Company {
  const declarations = declarationsOfRecords(new RecordCatalog(ALL_RECORD_TYPES));
  return { ...buildCompany(declarations, domainDefinitions(), options), names: new KnownNames(KNOWN_NAMES) };
}

function isDefinition(value: unknown): value is Definition {
  return typeof value === 'object' && value !== null && 'kind' in value && KINDS.includes(value.kind);
}
