import { formatKey } from '@lib/labels/key-labels';
import { DRIVES_SHIFT_TYPES } from '@records/memberships/trucker-membership';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { EditValue } from '@ui/settings/edit-value';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { OrBlank } from '@ui/text/or-blank';

export function ShowShiftType({ value }: SettingViewProps<string>) {
  return <OrBlank blank="Not set">{formatKey(value)}</OrBlank>;
}

export function EditShiftType(props: SettingEditorProps<string>) {
  return (
    <EditValue {...props}>
      {(field) => <Select {...field} options={keyOptions(DRIVES_SHIFT_TYPES)} />}
    </EditValue>
  );
}
