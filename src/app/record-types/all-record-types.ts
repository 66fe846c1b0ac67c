const modules = import.meta.glob<Record<string, unknown>>(
  ['/src/records/**/*.ts', '/src/features/*/*/records/**/*.ts', '!**/*.test.ts'],
  { eager: true },
);

/** Everything that the record files export. A catalog picks the record classes out of it. */
export const ALL_RECORD_TYPES: readonly unknown[] = Object.values(modules).flatMap((module) =>
  Object.values(module),
);
