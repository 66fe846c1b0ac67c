import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';
import type { SessionUser } from '@session/user/session-user';

/** A branch may let only those of its members change rates who were given that right. */
export function mayEditRatesOf(
  branch: Maybe<RecordOf<'broker'>>,
  { isAdmin, membershipForBranch }: SessionUser,
): boolean {
  return (
    isAdmin || !branch?.requireExplicitRateEditingPermission || membershipForBranch?.isRateEditor === true
  );
}
