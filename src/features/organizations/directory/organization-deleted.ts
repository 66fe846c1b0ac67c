import type { RecordOf } from '@core/store/record-types';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';

/** Says so, since its own people may be led elsewhere than to its list, and takes it out of their menus. */
export function organizationDeleted(organization: RecordOf<'developer' | 'material-supplier'>): void {
  organization.use(FlashMessages).success(`${organization.name || 'The organization'} has been deleted.`);
  organization.use(SessionUser).membershipOptions.retry();
}
