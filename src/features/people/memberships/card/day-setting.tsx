import { formatDay } from '@lib/dates/format-in-zone';
import { DateInput } from '@ui/dates/date-input';
import { EditValue } from '@ui/settings/edit-value';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { OrBlank } from '@ui/text/or-blank';

export function ShowDay({ value }: SettingViewProps<string>) {
  return <OrBlank blank="Not set">{formatDay(value, 'll')}</OrBlank>;
}

export function EditDay(props: SettingEditorProps<string>) {
  return <EditValue {...props}>{(field) => <DateInput {...field} isClearable />}</EditValue>;
}
