import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';

export function* getIsUserAdminOrMemberOfOrganization(
  user: Maybe<RecordOf<'user'>>,
  organization: Maybe<BaseModel>,
): Flow<boolean> {
  if (!user || !organization) return false;
  return user.isAdmin || (yield* user.isMemberOfOrganizationTask.perform(organization));
}
