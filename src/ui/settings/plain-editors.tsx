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
      problemOf={(value) => {
        if (!Number.isInteger(value ?? 0)) return 'Enter a whole number.';
        // A number with a unit, such as days, cannot be negative. Other numbers can, such as the place in an order.
        return props.unit && (value ?? 0) < 0 ? 'Enter 0 or more.' : null;
      }}
    >
      {(field) => <NumberInput {...field} takesFocus className="max-w-40" />}
    </EditValue>
  );
}

export function EditText(props: SettingEditorProps<string>) {
  return <EditValue {...props}>{(field) => <TextInput {...field} takesFocus />}</EditValue>;
}
