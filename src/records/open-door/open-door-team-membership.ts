import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class OpenDoorTeamMembership extends record('open-door-team-membership', {
  organization: belongsTo('organization', { polymorphic: true }),
  membership: belongsTo('membership', { polymorphic: true, inverse: 'openDoorTeamMemberships' }),
}) {}
