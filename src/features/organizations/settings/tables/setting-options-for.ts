import type { RecordOf } from '@core/store/record-types';
import type { Right } from '@session/rights/rights';
import type { SessionUser } from '@session/user/session-user';
import { BRANCH_SETTINGS } from './branch-settings';
import { CUSTOMER_SETTINGS } from './customer-settings';
import { BRANCH_MANAGERS, type SettingRow } from './setting-row';
import { TRUCKER_SETTINGS } from './trucker-settings';

type Company = RecordOf<'broker' | 'customer' | 'trucker'>;

/** Returns an organization's settings. The user can edit only those that they have the right to change. */
export function settingOptionsFor(organization: Company, sessionUser: SessionUser): SettingRow[] {
  const [rows, managers] = tableOf(organization);

  return rows
    .filter((row) => row.shouldRender?.(sessionUser) ?? true)
    .map((row) => ({ ...row, isEditable: sessionUser.resolve(row.editableBy ?? managers) }));
}

function tableOf(organization: Company): [rows: readonly SettingRow[], managers: readonly Right[]] {
  if (organization.isA('customer')) return [CUSTOMER_SETTINGS, ['isManagerOfCustomer']];
  if (organization.isA('trucker')) return [TRUCKER_SETTINGS, ['isManagerOfTrucker']];
  return [BRANCH_SETTINGS, BRANCH_MANAGERS];
}
