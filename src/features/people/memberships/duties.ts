import type { Flow } from '@core/tasks/run';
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
  const planned = hasPlans ? yield* orIfFailed(loadPlanned(membership), []) : [];
  const managed = hasPlans ? yield* orIfFailed(countProjects(membership), 0) : 0;
  const worked = isCustomer ? yield* orIfFailed(countPlansOfCrews(membership), 0) : 0;
  const isAssignee = isCustomer && (yield* orIfFailed(getsNewIncidents(membership), false));
  const isLaborer = hasPlans && (yield* orIfFailed(isActiveLaborer(membership), false));
  yield* orIfFailed(loadDefaultContacts(organization), undefined);

  return [
    ...(planned.length > 0 ? [`the planner of ${planned.join(' and ')}`] : []),
    ...(managed > 0 ? [`the manager of ${countOf(managed, 'project')}`] : []),
    ...(worked > 0 ? [`on the crews of ${countOf(worked, 'plan')} to come`] : []),
    ...(isAssignee ? ['the assignee of new incidents'] : []),
    ...CONTACTS.filter((type) => isDefaultContact(organization, type, userId)).map(
      (type) => `the ${type} contact`,
    ),
    ...(isLaborer ? ['an active laborer, whom new crews can get'] : []),
  ];
}

/** Returns the filter for what a customer has, or all customers of a branch. */
const ownedBy = ({ organization }: Membership) => ({
  [organization?.isA('broker') ? 'broker' : 'customer']: organization?.id,
});

/** Returns "3 plans to come" and "2 templates". Each plan that is made from a template gets its planner. */
function* loadPlanned(membership: Membership): Flow<string[]> {
  const filter = { ...ownedBy(membership), planner: membership.userId };
  const queryAll = membership.use(QueryAll);

  const plans = yield* queryAll.perform('job-production-plan', {
    filter: {
      ...filter,
      'start-on-min': membership.use(NavHierarchy).today,
      'is-template': false,
      status: OPEN_STATUSES.text,
    },
  });
  const templates = yield* queryAll.perform('job-production-plan', {
    filter: { ...filter, 'is-template': true },
  });

  return [
    ...(plans.length > 0 ? [`${countOf(plans.length, 'plan')} to come`] : []),
    ...(templates.length > 0 ? [countOf(templates.length, 'template')] : []),
  ];
}

/** Counts the projects whose new plans get this manager. */
function* countProjects(membership: Membership): Flow<number> {
  const { userId } = membership;
  const projects = yield* membership.use(QueryAll).perform('project', {
    filter: { ...ownedBy(membership), project_manager: userId, is_active: true },
    include: 'project-manager',
    only: ({ projectManagerId }) => projectManagerId === userId,
  });
  return projects.length;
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
