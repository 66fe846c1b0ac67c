/*
 * Turns paged server responses into flat incidents and plans, and decides from them whether a plan
 * started on time. Incidents are read first and handed to plansFrom, which also accepts undefined
 * for incidents that are not loaded yet. Both conversions go through readerOf, which indexes the
 * included resources so that links can be followed in either direction. Missing links and
 * attributes become undefined, null or plain text rather than errors, so an incomplete response
 * still gives rows.
 */
import type { WireResource } from '@data/server/document';
import { toDate } from '@lib/dates/instant';
import { type Zone, isZone } from '@lib/dates/zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { withoutAbandoned } from '@records/incidents/without-abandoned';

/** The rows of a paged response, and the resources that were included with them. */
export interface Collected {
  data: readonly WireResource[];
  included: readonly WireResource[];
}

export interface StartIncident {
  id: string;
  /**
   * Undefined if the incident has no link to a plan. Such an incident is then attached to none of
   * the plans.
   */
  planId: string | undefined;
  status: string;
  kind: string;
  description: string;
  createdBy: string;
  /**
   * Null if the incident has no start, in which case it cannot hold up a plan.
   */
  startAt: Date | null;
  endAt: Date | null;
}

export interface PlanStart {
  id: string;
  customerId: string | undefined;
  startOn: string;
  startAt: Date | null;
  timeZoneId: Zone | undefined;
  jobNumber: string;
  jobName: string;
  customer: string;
  planner: string;
  /** The names of the sites, in the order of the plan's segments. */
  materialSites: readonly string[];
  materialTypes: readonly string[];
  incidents: readonly StartIncident[];
  /** Whether an incident was going on at the planned start. Undefined until the incidents are loaded. */
  isHeldUp: boolean | undefined;
}

/** Returns whether a plan started on time. */
export function startedOf(
  { startAt, isHeldUp }: PlanStart,
  now: Date,
): 'Late' | 'On time' | 'Not started' | undefined {
  // This must come first. With loaded incidents, a plan without a start has an isHeldUp of false
  // and would otherwise end up as 'On time'.
  if (startAt === null) return undefined;
  // A future start needs no incidents to be judged, so this answer is available before they are
  // loaded. A start equal to now counts as past.
  if (startAt > now) return 'Not started';
  if (isHeldUp === undefined) return undefined;

  // The verdict rests on incidents at the planned start, not on a recorded actual start.
  return isHeldUp ? 'Late' : 'On time';
}

/**
 * Builds both indexes once per response, so that following a link for each row is a map lookup and
 * not a search through the included resources.
 */
function readerOf({ included }: Collected) {
  // The type is part of the key because ids are unique only within a type: 'customers 5' and
  // 'users 5' are different resources.
  const byKey = groupToMap(included, ({ type, id }) => `${type} ${id}`);
  const one = (resource: Maybe<WireResource>, name: string) => {
    const link = resource?.relationships?.[name]?.data;
    // Only a link to a single resource counts. A link to many is an array and gives undefined, as
    // does an absent one.
    return link && !Array.isArray(link) ? link : undefined;
  };
  // Indexes the reverse direction, from a plan to the resources that name it. A segment linked to
  // plan 7 is filed under 'job-production-plan-segments 7', which is the key pointingAt asks for.
  const byPlan = groupToMap(included, (each) => `${each.type} ${one(each, 'job-production-plan')?.id ?? ''}`);

  return {
    idOf: (resource: WireResource, name: string) => one(resource, name)?.id,
    find: (resource: Maybe<WireResource>, name: string) => {
      // The link may name a resource that was not included. The result is then undefined, which
      // textIn accepts.
      const link = one(resource, name);
      return link && byKey.get(`${link.type} ${link.id}`)?.[0];
    },
    /** Returns the included resources of a type that belong to this plan. */
    pointingAt: ({ id }: WireResource, type: string) => byPlan.get(`${type} ${id}`) ?? [],
  };
}

/**
 * Reads an attribute only if it is a string. A number such as 12 is not converted but treated like
 * a missing attribute.
 */
function textIn(resource: Maybe<WireResource>, key: string): string {
  const value = resource?.attributes?.[key];
  return typeof value === 'string' ? value : '';
}

function timeIn(resource: WireResource, key: string): Date | null {
  const text = textIn(resource, key);
  return text ? toDate(text) : null;
}

/**
 * The creator's name comes from the included resources, so it is blank unless the response
 * included the creators. Abandoned incidents are dropped here, before plansFrom can count them or
 * judge a start by them.
 */
export function incidentsFrom(response: Collected): StartIncident[] {
  const { idOf, find } = readerOf(response);

  const incidents = response.data.map((incident) => ({
    id: incident.id,
    planId: idOf(incident, 'job-production-plan'),
    status: textIn(incident, 'status'),
    kind: textIn(incident, 'kind'),
    description: textIn(incident, 'description'),
    createdBy: textIn(find(incident, 'created-by'), 'name'),
    startAt: timeIn(incident, 'start-at'),
    endAt: timeIn(incident, 'end-at'),
  }));

  return withoutAbandoned(incidents);
}

/**
 * Undefined incidents mean "not loaded" and leave isHeldUp undefined; an empty array means "none"
 * and makes it false. Passing an empty array while loading would therefore show past starts as 'On
 * time'.
 */
export function plansFrom(response: Collected, incidents: readonly StartIncident[] | undefined): PlanStart[] {
  const { idOf, find, pointingAt } = readerOf(response);
  const incidentsByPlan = groupToMap(incidents ?? [], ({ planId }) => planId);

  return response.data.map((plan) => {
    const startAt = timeIn(plan, 'start-at');
    const ofPlan = incidentsByPlan.get(plan.id) ?? [];
    // The index is compared as a number, so segment 10 follows segment 9 even if the index arrives
    // as text.
    const segments = sortBy(pointingAt(plan, 'job-production-plan-segments'), (segment) =>
      Number(segment.attributes?.['sequence-index']),
    );
    // Segments go first so that their sequence leads the list of names; sites attached directly to
    // the plan follow. A site that occurs in both is listed once.
    const sites = [...segments, ...pointingAt(plan, 'job-production-plan-material-sites')];
    const types = pointingAt(plan, 'job-production-plan-material-types');

    // The raw attribute is checked before use, so a value that isZone rejects becomes undefined
    // instead of reaching the date formatting.
    const timeZoneId = plan.attributes?.['time-zone-id'];

    return {
      id: plan.id,
      customerId: idOf(plan, 'customer'),
      startOn: textIn(plan, 'start-on'),
      startAt,
      timeZoneId: isZone(timeZoneId) ? timeZoneId : undefined,
      jobNumber: textIn(plan, 'job-number'),
      jobName: textIn(plan, 'job-name'),
      customer: textIn(find(plan, 'customer'), 'company-name'),
      planner: textIn(find(plan, 'planner'), 'name'),
      materialSites: uniq(compact(sites.map((each) => textIn(find(each, 'material-site'), 'name')))),
      materialTypes: uniq(compact(types.map((each) => textIn(find(each, 'material-type'), 'display-name')))),
      incidents: ofPlan,
      isHeldUp: incidents && startAt !== null && ofPlan.some((incident) => isUnderWay(incident, startAt)),
    };
  });
}

/**
 * The start is inclusive and the end exclusive. For a plan at 7:00, an incident from 6:30 to 7:00
 * does not count, one from 7:00 to 7:20 does, and so does one from 6:30 without an end.
 */
function isUnderWay({ startAt, endAt }: StartIncident, at: Date): boolean {
  return startAt !== null && startAt <= at && (endAt === null || endAt > at);
}
