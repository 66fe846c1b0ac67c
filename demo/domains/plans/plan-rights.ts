import { resource } from '@demo/engine/resource';
import { membersOf } from '../people/members';

export const planRights = resource('job-production-plans', {
  meta: {
    current_user_can_update: (plan, { user }) =>
      user.flag('is-admin') ||
      [...plan.many('customer'), ...plan.many('broker')].some((owner) => membersOf(owner).includes(user)),
  },
});
