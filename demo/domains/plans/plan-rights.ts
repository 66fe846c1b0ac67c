import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { membersOf } from '../people/members';

export const planRights = resource('job-production-plans', {
  meta: { current_user_can_update: (plan, { user }) => mayChange(plan, user) },
});

/** Whether the user may change the plan. Administrators and the people of its customer and branch may. */
export function mayChange(plan: Row, user: Row): boolean {
  const owners = [...plan.many('customer'), ...plan.many('broker')];
  return user.flag('is-admin') || owners.some((owner) => membersOf(owner).includes(user));
}
