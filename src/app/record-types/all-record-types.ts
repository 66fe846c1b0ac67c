import { isPlainObject } from '@core/reactive/is-same-value';

const modules = import.meta.glob<Record<string, unknown>>(
  ['/src/records/**/*.ts', '/src/features/*/*/records/**/*.ts', '!**/*.test.ts'],
  { eager: true },
);

/** Everything that the record files export, and the rows of their tables. A catalog picks the record classes out of it. */
export const ALL_RECORD_TYPES: readonly unknown[] = Object.values(modules).flatMap((module) =>
  Object.values(module).flatMap((value) => (isPlainObject(value) ? Object.values(value) : value)),
);
