import type { Verdict } from '@core/validation/rule';
import type { Maybe } from '@lib/values/presence';

export function checkTimeCardApproved(card: Maybe<{ isApproved: boolean }>): Verdict {
  return card?.isApproved || 'Time Card needs to be approved';
}
