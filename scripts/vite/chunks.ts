/**
 * What goes into one file, the first match first, each with all that it imports. The rest is split by who uses it: left to
 * itself, that makes a file of every small module that two screens share, and a slow line pays for each of them.
 */
export const CHUNKS = [
  // The entry, with all that it imports.
  { name: 'start', tags: ['$initial' as const] },
  { name: 'sign-in', test: /\/features\/shell\/sign-in\// },
  { name: 'records', test: /\/records\/[^/]+\.ts$|\/src\/records\// },
  // What most screens need.
  { name: 'kit', minShareCount: 30 },
  // Its small pieces that fewer screens need.
  { name: 'pieces', test: /\/src\/ui\//, minShareCount: 15, maxModuleSize: 2000 },
  { name: 'plans', test: /\/src\/features\/(plans|shifts)\//, minShareCount: 2 },
].map((group, index, groups) => ({ ...group, priority: groups.length - index }));
