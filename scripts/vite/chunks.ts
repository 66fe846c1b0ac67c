const CHARTS = String.raw`/node_modules/d3-|/src/(ui|features/hauling)/charts/`;

/** The pieces with which drivers work on a shift, and the modules that these need. */
const DRIVERS_PART = [
  'data/polling',
  'records/plans/status',
  'ui/badges',
  'features/record-controls/status-changes',
  'features/shell/location-tracking',
  'features/shifts/(check-in|driver-answers|places|progress|releases|stops)',
];

/** The parts of a plan that lists show. A planner begins with a list, and should not wait for the plan's other pieces. */
const LISTS_PART = [
  'lib/labels',
  'data/persistence',
  'features/plans/(broadcasts|lineups|navigation|roster|summary)',
];

const sharedIn = (folders: readonly string[]) => ({
  test: new RegExp(`/src/(${folders.join('|')})/`),
  minShareCount: 2,
});

/**
 * The files of the build. A module goes into the first group that matches it, with all that it imports. The bundler splits the rest by
 * the screens that use it. Without these groups it would make a file of every small module, and on a slow line each file costs time.
 */
export const CHUNKS = [
  // Changes with a package only, so that a release leaves it in the browser's cache.
  { name: 'packages', test: /\/node_modules\//, tags: ['$initial' as const] },
  // The entry, with all else that it imports.
  { name: 'start', tags: ['$initial' as const] },
  // The organizations around a screen, which are asked for while its own code is on the way.
  { name: 'perspectives', test: /\/src\/session\/(perspectives|guards)\// },
  { name: 'sign-in', test: /\/features\/shell\/sign-in\// },
  // The record types. What only some screens need of `src/records`, such as the options of a picker, is loaded with these screens.
  { name: 'records', test: /\/all-record-types\.ts$/ },
  // The pieces that most screens need. Charts have their own file, so that screens without one do not wait for it.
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
