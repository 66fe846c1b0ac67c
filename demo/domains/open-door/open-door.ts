import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { membershipsOf } from '../people/members';

const isOnTeam = (user: Row, organization: Row) =>
  user.db
    .where('open-door-team-memberships', { organization })
    .some((member) => member.one('membership.user') === user);

export const openDoorIssues = resource('open-door-issues', {
  topMeta: () => ({ statuses: ['editing', 'reported', 'investigating', 'resolved'] }),
  required: ['description', 'organization', 'reported-by'],
  isVisible: (issue, { user }) =>
    user.flag('is-admin') ||
    issue.one('reported-by') === user ||
    (issue.text('status') !== 'editing' && issue.many('organization').some((each) => isOnTeam(user, each))),
});

export const openDoorTeamMemberships = resource('open-door-team-memberships', {
  required: ['organization', 'membership'],
});

export const openDoorRights = resource('organizations', {
  meta: {
    current_user_can_manage_open_door_team_memberships: (organization, { user }) =>
      user.flag('is-admin') ||
      membershipsOf(organization).some(
        (each) => each.one('user') === user && each.text('kind') === 'manager',
      ),
  },
});
