import { buildCompany, type Company, type Definition, type SeedOptions } from './engine/company';
import { recordDeclarations } from './schema/record-declarations';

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
  return buildCompany(recordDeclarations(), domainDefinitions(), options);
}

function isDefinition(value: unknown): value is Definition {
  return typeof value === 'object' && value !== null && 'kind' in value && KINDS.includes(value.kind);
}
