import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { EditValue } from './edit-value';
import type { SettingEditorProps } from './setting-option';

export function EditBoolean(props: SettingEditorProps<boolean>) {
  return (
    <EditValue {...props}>
      {(field) => <YesNoInput {...field} isClearable={props.isInheritable ?? false} />}
    </EditValue>
  );
}

export function EditInteger(props: SettingEditorProps<number>) {
  return (
    <EditValue
      {...props}
      problemOf={(value) =>
        Number.isInteger(value ?? 0) && (value ?? 0) >= 0 ? null : 'Enter a whole number.'
      }
    >
      {(field) => <NumberInput {...field} takesFocus className="max-w-40" />}
    </EditValue>
  );
}

export function EditText(props: SettingEditorProps<string>) {
  return <EditValue {...props}>{(field) => <TextInput {...field} takesFocus />}</EditValue>;
}
