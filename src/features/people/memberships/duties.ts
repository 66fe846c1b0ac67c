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
  const { app, organization, organizationModelName, organizationId, userId } = membership;
  if (!organization || !userId) return [];

  const isCustomer = organization.isA('customer');
  const hasPlans = isCustomer || organization.isA('broker');
  const { today } = membership.use(NavHierarchy);
  // What a customer has, or all customers of a branch.
  const owner = { [isCustomer ? 'customer' : 'broker']: organization.id };
  const load = <T>(work: (of: Membership) => Work<T>) =>
    spawn(app, () => orIfFailed(work(membership), undefined));
  const count = (type: string, filter: object) =>
    hasPlans
      ? load(function* () {
          return (yield* app.use(Fetch).idsForFilter(type, filter)).length;
        })
      : 0;

  // Loads all of them at once. Otherwise, on a slow line, the user would confirm before the warning shows.
  const [planned = 0, templates = 0, managed = 0, actions = 0, laborers = 0, worked = 0, isAssignee] =
    yield* all([
      count('job-production-plan', {
        ...owner,
        planner: userId,
        'start-on-min': today,
        'is-template': false,
        status: OPEN_STATUSES.text,
      }),
      // Their copies get this planner.
      count('job-production-plan', { ...owner, planner: userId, 'is-template': true }),
      // Their new plans get this manager.
      count('project', { ...owner, project_manager: userId, is_active: true }),
      count('action-item', { 'responsible-person-id': userId, 'is-completed': false }),
      // A laborer stays one without a membership, until somebody makes them inactive.
      count('laborer', {
        user: userId,
        organization: referenceTo({ type: organizationModelName, id: organizationId }),
        'is-active': true,
      }),
      isCustomer ? load(countPlansOfCrews) : 0,
      isCustomer && load(getsNewIncidents),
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
    ...(laborers > 0 ? ['an active laborer, whom new crews can get'] : []),
  ];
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
