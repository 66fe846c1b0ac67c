import { NAMED_COLORS } from '@lib/colors/named-colors';
import { capitalize } from '@lib/text/casing';
import { Btn } from '@ui/buttons/btn';
import { ColorHexPicker } from '@ui/colors/color-hex-picker';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { FieldSet } from '@ui/inputs/field-set';
import { OrBlank } from '@ui/text/or-blank';
import { observer } from 'mobx-react-lite';
import type { SettingEditorProps, SettingViewProps } from './setting-option';

export function ShowColorHex({ value }: SettingViewProps<string>) {
  return (
    <OrBlank blank="Not set">
      {value && (
        <span className="flex items-center gap-2">
          <span className="size-3.5 rounded-full" style={{ backgroundColor: value }} />
          {capitalize(NAMED_COLORS.find((color) => color.value === value)?.label) || value}
        </span>
      )}
    </OrBlank>
  );
}

/** Saves each choice at once. It stays open, because the user must clear the old colour before entering their own. */
export const EditColorHex = observer(function EditColorHex(props: SettingEditorProps<string>) {
  const { label, attribute, value, onSave, onCancel } = props;
  const field = useAutosave({ label, value, save: (color) => onSave({ [attribute]: color }) });

  return (
    <div className="grid justify-items-start gap-3">
      <FieldSet {...field} isLabelHidden>
        <ColorHexPicker
          selected={field.value}
          onSelect={(color) => {
            field.onChange(color);
            field.onCommit?.();
          }}
        />
      </FieldSet>
      <Btn size="sm" onClick={onCancel}>
        Done
      </Btn>
    </div>
  );
});
