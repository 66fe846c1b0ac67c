import type { RecordOf } from '@core/store/record-types';
import type { Right } from '@session/rights/rights';
import type { SessionUser } from '@session/user/session-user';
import type { SettingOption } from '@ui/settings/setting-option';

/** A setting lives on the organization itself or on its setting record. */
export interface SettingRow extends SettingOption<'organization' | 'setting'> {
  /** Narrower than the organization's managers, who may change the rest. */
  editableBy?: readonly Right[];
  shouldRender?: (sessionUser: SessionUser) => boolean;
}

export const ADMINS: readonly Right[] = ['isAdmin'];
export const BRANCH_MANAGERS: readonly Right[] = ['isAdmin', 'isManagerMemberOfBranch'];

/** How a kind of value is shown and edited, or any other part of a row. */
export type RowParts = Partial<SettingRow>;

export const BOOLEAN: RowParts = { attributeType: 'boolean' };
export const TEXT: RowParts = { attributeType: 'text' };

export function wholeNumberOf(unit: string): RowParts {
  return { attributeType: 'integer', unit };
}

type FieldOf<Type extends 'broker' | 'customer' | 'trucker' | 'broker-setting'> = Type extends unknown
  ? keyof RecordOf<Type> & string
  : never;

/** Their editors write to other records. */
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

/** Left blank, it takes the branch's value. */
export function inheriting(row: SettingRow): SettingRow {
  return { ...row, isInheritable: true, inForceOn: 'organization' };
}

export function grouped(groups: Record<string, readonly SettingRow[]>): SettingRow[] {
  return Object.entries(groups).flatMap(([group, rows]) => rows.map((row) => ({ ...row, group })));
}
