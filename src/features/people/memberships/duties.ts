import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { countOf } from '@lib/text/pluralize';
import type { Membership } from '@records/memberships/membership';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { isDefaultContact, loadDefaultContacts } from './default-contacts';

const CONTACTS = ['operations', 'financial', 'dispatch'] as const;

/** What an organization goes on naming a member for who leaves: "the planner of 3 plans to come", "the operations contact". */
export function* loadDuties(membership: Membership): Flow<string[]> {
  const { organization, userId } = membership;
  if (!organization || !userId) return [];

  const isCustomer = organization.isA('customer');
  const plans = isCustomer ? yield* orIfFailed(loadPlansAhead(membership), []) : [];
  yield* loadDefaultContacts(organization);

  return [
    ...(plans.length > 0 ? [`the planner of ${countOf(plans.length, 'plan')} to come`] : []),
    ...CONTACTS.filter((type) => isDefaultContact(organization, type, userId)).map(
      (type) => `the ${type} contact`,
    ),
  ];
}

function loadPlansAhead(membership: Membership) {
  const { organizationId: customer, userId: planner } = membership;

  return membership.use(QueryAll).perform('job-production-plan', {
    filter: {
      customer,
      planner,
      'start-on-min': membership.use(NavHierarchy).today,
      'is-template': false,
      status: OPEN_STATUSES.text,
    },
  });
}
