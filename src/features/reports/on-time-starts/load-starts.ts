import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { Masking } from '@data/masking/masking';
import { collectPages } from '@data/paging/collect-pages';
import { Fetch } from '@data/persistence/fetch';
import type { WireResource } from '@data/server/document';
import type { Query } from '@data/server/query';
import type { DayRange } from '@lib/dates/day-ranges';
import { chunk } from '@lib/lists/chunk';
import { without } from '@lib/lists/membership';
import { compact } from '@lib/values/presence';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { type Collected, incidentsFrom, type StartIncident } from './starts';

const PAGE_LIMIT = 10;
/** More ids than this would make the address of the request too long for some servers. */
const PLANS_PER_REQUEST = 100;

const PLAN_FIELDS = {
  'job-production-plans':
    'start-on,start-at,time-zone-id,job-number,job-name,customer,broker,planner,color-hex',
  customers: 'id,company-name',
  brokers: 'id',
  users: 'name',
  'job-production-plan-segments': 'material-site,job-production-plan,sequence-index',
  'job-production-plan-material-sites': 'job-production-plan,material-site',
  'material-sites': 'name,material-supplier',
  'material-suppliers': 'name',
  'job-production-plan-material-types': 'job-production-plan,material-type',
  'material-types': 'display-name,material-supplier',
};

const PLAN_INCLUDES = [
  'broker',
  'customer',
  'planner',
  ...['job-production-plan-material-sites', 'job-production-plan-segments'].flatMap((sites) => [
    sites,
    `${sites}.job-production-plan`,
    `${sites}.material-site`,
    `${sites}.material-site.material-supplier`,
  ]),
  'job-production-plan-material-types',
  'job-production-plan-material-types.job-production-plan',
  'job-production-plan-material-types.material-type',
];

const INCIDENT_FIELDS = {
  'production-incidents':
    'id,job-production-plan,status,description,start-at,end-at,kind,created-by,time-zone-id',
  'job-production-plans': 'id',
  users: 'name',
};

interface Request extends DayRange {
  /** The filter for the organization in view. It can also hold ids that the user has chosen, joined by commas. */
  filter: Readonly<Record<string, unknown>>;
}

/** Loads the approved and complete plans of a period. */
export function loadPlans(owner: { app: App }, { startOn, endOn, filter }: Request): Flow<Collected> {
  return fetchAll(owner, 'v1/job-production-plans', {
    filter: { start_on_min: startOn, start_on_max: endOn, status: APPROVED_STATUSES.text, ...filter },
    fields: PLAN_FIELDS,
    include: PLAN_INCLUDES.join(','),
  });
}

/** Loads the incidents of some plans. */
export function* loadIncidents(owner: { app: App }, planIds: readonly string[]): Flow<StartIncident[]> {
  if (planIds.length === 0) return [];

  const kinds = yield* incidentKindsButTrucking(owner);
  const incidents: StartIncident[] = [];
  for (const group of chunk(planIds, PLANS_PER_REQUEST)) {
    const response = yield* fetchAll(owner, 'v1/production-incidents', {
      filter: {
        job_production_plan: group.join(','),
        ...(kinds && { kind: kinds.join(',') }),
      },
      fields: INCIDENT_FIELDS,
      include: 'job-production-plan,created-by',
    });
    incidents.push(...incidentsFrom(response));
  }

  return incidents;
}

/** Returns undefined if the server does not send the kinds. A wait for trucks has the kind "trucking". */
function* incidentKindsButTrucking({ app }: { app: App }): Flow<string[] | undefined> {
  try {
    const meta = yield* app.use(Fetch).topMeta('incident');
    const kinds = (meta['kinds-by-type'] as Record<string, string[]> | undefined)?.['production-incident'];

    return kinds && without(kinds, 'trucking');
  } catch {
    return undefined;
  }
}

function* fetchAll({ app }: { app: App }, path: string, query: Query): Flow<Collected> {
  const included: WireResource[] = [];
  const masking = app.use(Masking);
  const shown = (resource: WireResource) => masking.mask(resource);

  // Collects the rows by id. If a colleague adds a row in the meantime, the last row of a page is also the first of the next.
  const data = new Map<string, WireResource>();

  const ids = yield* collectPages(PAGE_LIMIT, function* (page): Flow<string[]> {
    const document = yield* app.use(Fetch).get(path, { ...query, page, sort: 'id' });
    included.push(...(document.included ?? []).map(shown));

    const resources = [document.data ?? []].flat();
    for (const resource of resources) data.set(resource.id, shown(resource));
    return resources.map(({ id }) => id);
  });

  return { data: compact(ids.map((id) => data.get(id))), included };
}
