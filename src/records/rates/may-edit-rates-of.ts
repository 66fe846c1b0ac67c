import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';
import type { SessionUser } from '@session/user/session-user';

/** Whether the user may change rates. In some branches, only members with a special right may. */
export function mayEditRatesOf(
  branch: Maybe<RecordOf<'broker'>>,
  { isAdmin, membershipForBranch }: SessionUser,
): boolean {
  return (
    isAdmin || !branch?.requireExplicitRateEditingPermission || membershipForBranch?.isRateEditor === true
  );
}
