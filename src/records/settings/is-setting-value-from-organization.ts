import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { isBlank, isPresent } from '@lib/values/presence';

/**
 * Whether the value in force is inherited rather than the organization's own setting.
 *
 * @public
 */
export function* isSettingValueFromOrganization(
  organization: RecordOf<'broker' | 'customer' | 'trucker'>,
  attribute: string,
): Flow<boolean> {
  const setting = yield* loadSetting(organization);
  return isInherited(setting?.getValue(attribute), organization.getValue(attribute));
}

export function isInherited(ownValue: unknown, valueInForce: unknown): boolean {
  return isBlank(ownValue) && isPresent(valueInForce);
}

export function* loadSetting(organization: RecordOf<'broker' | 'customer' | 'trucker'>) {
  if (organization.isA('broker')) return yield* organization.load('brokerSetting');
  if (organization.isA('customer')) return yield* organization.load('customerSetting');
  return yield* organization.load('truckerSetting');
}
