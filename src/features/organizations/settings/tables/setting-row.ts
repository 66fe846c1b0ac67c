import type { RecordOf } from '@core/store/record-types';
import type { Right } from '@session/rights/rights';
import type { SessionUser } from '@session/user/session-user';
import type { SettingOption } from '@ui/settings/setting-option';

/** A setting, which is a field of the organization or of its setting record. */
export interface SettingRow extends SettingOption<'organization' | 'setting'> {
  /** The rights that allow changing this setting. If missing, all managers of the organization can change it. */
  editableBy?: readonly Right[];
  shouldRender?: (sessionUser: SessionUser) => boolean;
}

export const ADMINS: readonly Right[] = ['isAdmin'];
export const BRANCH_MANAGERS: readonly Right[] = ['isUserBranchManager'];

/** Some parts of a row, such as how a kind of value is shown and edited. */
export type RowParts = Partial<SettingRow>;

export const BOOLEAN: RowParts = { attributeType: 'boolean' };
export const TEXT: RowParts = { attributeType: 'text' };

export function wholeNumberOf(unit: string): RowParts {
  return { attributeType: 'integer', unit };
}

type FieldOf<Type extends 'broker' | 'customer' | 'trucker' | 'broker-setting'> = Type extends unknown
  ? keyof RecordOf<Type> & string
  : never;

/** Settings whose editors save to other records. */
type KeptElsewhere = 'rawSalesCustomerId' | 'shiftAcknowledgementSubscriptions';

type OwnField = FieldOf<'broker' | 'customer' | 'trucker'> | KeptElsewhere;

/** A branch's setting record has every field of a customer's and of a trucker's. */
type SettingField = FieldOf<'broker-setting'>;

export function own(attribute: OwnField, label: string, kind: RowParts, more?: RowParts): SettingRow {
  return { model: 'organization', attributeType: 'custom', attribute, label, ...kind, ...more };
}

export function setting(attribute: SettingField, label: string, kind: RowParts, more?: RowParts): SettingRow {
  return { model: 'setting', attributeType: 'custom', attribute, label, ...kind, ...more };
}

/** Marks a setting whose blank value means "as the branch has it". */
export function inheriting(row: SettingRow): SettingRow {
  return { ...row, isInheritable: true, inForceOn: 'organization' };
}

export function grouped(groups: Record<string, readonly SettingRow[]>): SettingRow[] {
  return Object.entries(groups).flatMap(([group, rows]) => rows.map((row) => ({ ...row, group })));
}
