import type { Maybe } from '@lib/values/presence';
import type { BoundField } from '@ui/forms/bound-field';
import type { ReactNode } from 'react';
import { SettingForm } from './setting-form';
import type { SettingEditorProps } from './setting-option';

interface EditValueProps<Value> extends SettingEditorProps<Value> {
  problemOf?: (value: Value | null) => Maybe<string>;
  children: (field: BoundField<Value | null>) => ReactNode;
}

/** The editor for a setting with one value in one input. */
export function EditValue<Value>({ problemOf, children, ...editor }: EditValueProps<Value>) {
  return (
    <SettingForm<{ value: unknown }>
      editor={editor}
      initial={{ value: editor.value ?? null }}
      toValues={({ value }) => ({ [editor.attribute]: value })}
      problemOf={({ value }) => problemOf?.(value as Value | null)}
    >
      {(form) => {
        // TypeScript cannot tell that a `Value` is no method, so the form gives the field no type.
        const field = form.field('value', {
          label: editor.label,
          blankAsNull: true,
        }) as BoundField<Value | null>;
        return children({ ...field, isLabelHidden: true });
      }}
    </SettingForm>
  );
}
