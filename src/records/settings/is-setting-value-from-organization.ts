import type { RecordOf } from '@core/store/record-types';
import { isBlank, isPresent } from '@lib/values/presence';

export function isInherited(ownValue: unknown, valueInForce: unknown): boolean {
  return isBlank(ownValue) && isPresent(valueInForce);
}

export function* loadSetting(organization: RecordOf<'broker' | 'customer' | 'trucker'>) {
  if (organization.isA('broker')) return yield* organization.load('brokerSetting');
  if (organization.isA('customer')) return yield* organization.load('customerSetting');
  return yield* organization.load('truckerSetting');
}
