import type { Flow, Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { referenceTo } from '@data/server/reference-to';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { laborerReferenceOf } from '@records/crews/laborer-reference';
import type { Membership } from '@records/memberships/membership';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { isDefaultContact, loadDefaultContacts } from './default-contacts';

const CONTACTS = ['operations', 'financial', 'dispatch'] as const;

/** Returns the duties for which the organization still names a member who leaves, such as "the planner of 3 plans to come". */
export function* loadDuties(membership: Membership): Flow<string[]> {
  const { organization, userId } = membership;
  if (!organization || !userId) return [];

  const isCustomer = organization.isA('customer');
  const hasPlans = isCustomer || organization.isA('broker');
  const load = <T>(work: (of: Membership) => Work<T>) =>
    spawn(membership.app, () => orIfFailed(work(membership), undefined));

  // Loads all of them at once. Otherwise, on a slow line, the user would confirm before the warning shows.
  const [planned = 0, templates = 0, managed = 0, actions = 0, worked = 0, isAssignee, isLaborer] =
    yield* all([
      hasPlans ? load(countPlans) : 0,
      hasPlans ? load(countTemplates) : 0,
      hasPlans ? load(countProjects) : 0,
      hasPlans ? load(countActionItems) : 0,
      isCustomer ? load(countPlansOfCrews) : 0,
      isCustomer && load(getsNewIncidents),
      hasPlans && load(isActiveLaborer),
      load(() => loadDefaultContacts(organization)),
    ]);

  return [
    ...(planned > 0 ? [`the planner of ${countOf(planned, 'plan')} to come`] : []),
    ...(templates > 0 ? [`the planner of ${countOf(templates, 'template')}`] : []),
    ...(managed > 0 ? [`the manager of ${countOf(managed, 'project')}`] : []),
    ...(actions > 0 ? [`responsible for ${countOf(actions, 'open action item')}`] : []),
    ...(worked > 0 ? [`on the crews of ${countOf(worked, 'plan')} to come`] : []),
    ...(isAssignee ? ['the assignee of new incidents'] : []),
    ...CONTACTS.filter((type) => isDefaultContact(organization, type, userId)).map(
      (type) => `the ${type} contact`,
    ),
    ...(isLaborer ? ['an active laborer, whom new crews can get'] : []),
  ];
}

/** Counts what a customer has, or all customers of a branch. */
function* countOwned({ app, organization }: Membership, type: string, filter: object): Flow<number> {
  const owner = organization?.isA('broker') ? 'broker' : 'customer';
  const ids = yield* app.use(Fetch).idsForFilter(type, { [owner]: organization?.id, ...filter });

  return ids.length;
}

/** Counts the plans that still have to be done. */
const countPlans = (membership: Membership): Flow<number> =>
  countOwned(membership, 'job-production-plan', {
    planner: membership.userId,
    'start-on-min': membership.use(NavHierarchy).today,
    'is-template': false,
    status: OPEN_STATUSES.text,
  });

/** Counts the templates whose copies get this planner. */
const countTemplates = (membership: Membership): Flow<number> =>
  countOwned(membership, 'job-production-plan', { planner: membership.userId, 'is-template': true });

/** Counts the projects whose new plans get this manager. */
const countProjects = (membership: Membership): Flow<number> =>
  countOwned(membership, 'project', { project_manager: membership.userId, is_active: true });

/** Counts what nobody would do any more. */
function* countActionItems({ app, userId }: Membership): Flow<number> {
  const filter = { 'responsible-person-id': userId, 'is-completed': false };
  const ids = yield* app.use(Fetch).idsForFilter('action-item', filter);

  return ids.length;
}

/** A laborer stays one without a membership, until somebody makes them inactive. */
function* isActiveLaborer({
  app,
  organizationModelName,
  organizationId,
  userId: user,
}: Membership): Flow<boolean> {
  const organization = referenceTo({ type: organizationModelName, id: organizationId });
  const ids = yield* app.use(Fetch).idsForFilter('laborer', { user, organization, 'is-active': true });

  return ids.length > 0;
}

function* countPlansOfCrews(membership: Membership): Flow<number> {
  const resource = yield* laborerReferenceOf(membership, membership.userId);
  if (!resource) return 0;

  const places = yield* membership.use(QueryAll).perform('labor-requirement', {
    filter: {
      resource,
      customer: membership.organizationId,
      'start-on-effective-min': membership.use(NavHierarchy).today,
      job_production_plan_status: OPEN_STATUSES.text,
    },
    include: 'job-production-plan',
  });
  return uniq(places.map(({ jobProductionPlanId }) => jobProductionPlanId)).length;
}

function* getsNewIncidents({ app, organizationId: customer, userId }: Membership): Flow<boolean> {
  const defaults = yield* app
    .use(QueryAll)
    .perform('customer-incident-default-assignee', { filter: { customer }, include: 'default-assignee' });

  return defaults.some(({ defaultAssigneeId }) => defaultAssigneeId === userId);
}
