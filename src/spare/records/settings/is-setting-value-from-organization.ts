import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { isInherited, loadSetting } from '@records/settings/is-setting-value-from-organization';

/**
 * Whether the value in force is inherited rather than the organization's own setting.
 *
 */
export function* isSettingValueFromOrganization(
  organization: RecordOf<'broker' | 'customer' | 'trucker'>,
  attribute: string,
): Flow<boolean> {
  const setting = yield* loadSetting(organization);
  return isInherited(setting?.getValue(attribute), organization.getValue(attribute));
}
