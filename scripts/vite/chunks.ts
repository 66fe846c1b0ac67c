const CHARTS = String.raw`/node_modules/d3-|/src/(ui|features/hauling)/charts/`;

/** What drivers do with a shift, and what it stands on. */
const DRIVERS_PART = [
  'data/polling',
  'ui/badges',
  'features/record-controls/status-changes',
  'features/shell/location-tracking',
  'features/shifts/(check-in|driver-answers|places|progress|releases|stops)',
];

/** What lists show of a plan. A planner begins with one, and should not wait for all that can be done with a plan. */
const LISTS_PART = ['lib/labels', 'features/plans/(broadcasts|lineups|navigation|roster|summary)'];

const sharedIn = (folders: readonly string[]) => ({
  test: new RegExp(`/src/(${folders.join('|')})/`),
  minShareCount: 2,
});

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
  // First screens need these, and a weak signal brings them without the planners' part at the end.
  { name: 'comments', ...sharedIn(['features/record-controls/comments']) },
  { name: 'plan-lists', ...sharedIn(LISTS_PART) },
  { name: 'shifts', ...sharedIn(DRIVERS_PART) },
  { name: 'offers', ...sharedIn(['features/shifts/offered-tenders']) },
  { name: 'plans', ...sharedIn(['features/plans', 'features/shifts']) },
].map((group, index, groups) => ({ ...group, priority: groups.length - index }));
