const CHARTS = String.raw`/node_modules/d3-|/src/(ui|features/hauling)/charts/`;

const inFolders = (folders: readonly string[]) => `/src/(${folders.join('|')})[/.]`;

/** The kit's filters and tables, which the office's lists need. A driver's day shows neither. */
const FILTERS = inFolders(['ui/(filters|selection|page/mode-bar)', 'features/record-controls/pickers']);
const TABLES = inFolders(['ui/(reference-lists|reports|tables)', 'records/summaries']);

/** Large pieces of the kit that only some forms need. */
const EDITORS = inFolders(['ui/addresses/(address-picker.*|picked-address)', 'ui/markdown-editor']);

/** All but the parts above. These have files of their own, so that screens without them do not wait for them. */
const KIT = `^(?!.*(${[CHARTS, FILTERS, TABLES, EDITORS].join('|')}))`;

/** The pieces with which drivers work on a shift, and the modules that these need. */
const DRIVERS_PART = [
  'data/persistence',
  'records/plans/status/setback-of',
  'ui/badges',
  'features/record-controls/status-changes',
  'features/shell/location-tracking',
  'features/shifts/(check-in|driver-answers|places|progress|releases)',
];

/** The parts of a plan that lists show. A planner begins with a list, and should not wait for the plan's other pieces. */
const LISTS_PART = ['lib/labels', 'features/plans/(broadcasts|lineups|navigation|summary)'];

const shared = (folders: string) => ({ test: new RegExp(folders), minShareCount: 2 });
const sharedIn = (folders: readonly string[]) => shared(inFolders(folders));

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
  // The pieces that most screens need.
  { name: 'kit', test: new RegExp(KIT), minShareCount: 30 },
  { name: 'charts', test: new RegExp(CHARTS), minShareCount: 5 },
  // Small pieces of the kit that fewer screens need.
  { name: 'pieces', test: new RegExp(`${KIT}.*/src/ui/`), minShareCount: 15, maxModuleSize: 2000 },
  // Nearly every screen that stays open needs one of these small modules. Otherwise they would be in one of the large files below.
  { name: 'polling', ...sharedIn(['data/polling']) },
  { name: 'filters', ...shared(FILTERS) },
  { name: 'tables', ...shared(TABLES) },
  // First screens need these, and a weak signal brings them without the planners' part at the end.
  { name: 'comments', ...sharedIn(['features/record-controls/comments']) },
  { name: 'roster', ...sharedIn(['features/plans/(roster|crew-clashes/absences)']) },
  { name: 'plan-lists', ...sharedIn(LISTS_PART) },
  { name: 'shifts', ...sharedIn(DRIVERS_PART) },
  { name: 'stops', ...sharedIn(['features/shifts/stops']) },
  { name: 'offers', ...sharedIn(['features/shifts/offered-tenders']) },
  { name: 'plans', ...sharedIn(['features/plans', 'features/shifts']) },
].map((group, index, groups) => ({ ...group, priority: groups.length - index }));
