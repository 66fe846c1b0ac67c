const CHARTS = String.raw`/node_modules/d3-|/src/(ui|features/hauling)/charts/`;

/** What drivers do with a shift, and what it stands on. */
const DRIVERS_PART = [
  'data/polling',
  'ui/badges',
  'features/record-controls/comments',
  'features/shell/location-tracking',
  'features/shifts/(check-in|driver-answers|places|progress|releases)',
];

/**
 * What goes into one file, the first match first, each with all that it imports. The rest is split by who uses it: left to
 * itself, that makes a file of every small module that two screens share, and a slow line pays for each of them.
 */
export const CHUNKS = [
  // Changes with a package only, so that a release leaves it in the browser's cache.
  { name: 'packages', test: /\/node_modules\//, tags: ['$initial' as const] },
  // The entry, with all else that it imports.
  { name: 'start', tags: ['$initial' as const] },
  // The organizations around a screen, which are asked for while its own code is on the way.
  { name: 'perspectives', test: /\/src\/session\/(perspectives|guards)\// },
  { name: 'sign-in', test: /\/features\/shell\/sign-in\// },
  { name: 'records', test: /\/records\/[^/]+\.ts$|\/src\/records\/|\/all-record-types\.ts$/ },
  // What most screens need. Many have a chart, but the others do not wait for it.
  { name: 'kit', test: new RegExp(`^(?!.*(${CHARTS}))`), minShareCount: 30 },
  { name: 'charts', test: new RegExp(CHARTS), minShareCount: 5 },
  // Small pieces of the kit that fewer screens need.
  { name: 'pieces', test: /\/src\/ui\//, minShareCount: 15, maxModuleSize: 2000 },
  // A phone on a weak signal gets this without the planners' part below.
  { name: 'shifts', test: new RegExp(`/src/(${DRIVERS_PART.join('|')})/`), minShareCount: 2 },
  { name: 'plans', test: /\/src\/features\/(plans|shifts)\//, minShareCount: 2 },
].map((group, index, groups) => ({ ...group, priority: groups.length - index }));
