import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { isInherited, loadSetting } from '@records/settings/is-setting-value-from-organization';

/** Returns whether an organization has inherited the value of a setting, and not set it itself. */
export function* isSettingValueFromOrganization(
  organization: RecordOf<'broker' | 'customer' | 'trucker'>,
  attribute: string,
): Flow<boolean> {
  const setting = yield* loadSetting(organization);
  return isInherited(setting?.getValue(attribute), organization.getValue(attribute));
}
