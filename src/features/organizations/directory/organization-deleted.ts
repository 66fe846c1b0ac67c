import type { RecordOf } from '@core/store/record-types';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';

/**
 * Says that the organization was deleted, and takes it out of its members' menus. Its own members may end up on another page than
 * its list.
 */
export function organizationDeleted(organization: RecordOf<'developer' | 'material-supplier'>): void {
  organization.use(FlashMessages).success(`${organization.name || 'The organization'} has been deleted.`);
  organization.use(SessionUser).membershipOptions.retry();
}
