import type { BoundField, FieldName } from '@ui/forms/bound-field';
import { fieldLabel } from '@ui/forms/field-label';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { observer } from 'mobx-react-lite';
import type { KeyboardEvent, ReactNode } from 'react';
import type { Plan, PlanEditor, PlanEditorProps } from './plan-editor';

/** The plan's fields that can hold a `Value`. */
type FieldOf<Value> = {
  [Name in FieldName<Plan>]: Value extends Plan[Name] ? Name : never;
}[FieldName<Plan>];

interface RowOptions extends Partial<Pick<PlanEditor, 'keywords' | 'when'>> {
  label?: string;
  hint?: string;
}

/** A row that binds one input to one field of the plan. The search finds it by its label too. */
export function attributeRow<Name extends FieldName<Plan>>(
  card: string,
  name: Name,
  { label = fieldLabel(name), hint, keywords = [], when }: RowOptions,
  input: (field: BoundField<Plan[Name]>, plan: Plan) => ReactNode,
): PlanEditor {
  const Editor = observer(function AttributeRow({ plan }: PlanEditorProps) {
    return input({ ...useAutosaveField(plan, name, { label }), hint }, plan);
  });

  return { Editor, card, when, keywords: [label, ...keywords] };
}

export function textRow(card: string, name: FieldOf<string>, options: RowOptions = {}): PlanEditor {
  return attributeRow(card, name, options, (field) => <TextInput {...field} />);
}

/** A row with a text area that saves on Shift+Enter. An empty text is saved as null. */
export function textAreaRow(
  card: string,
  name: 'notes' | 'dispatchInstructions',
  options: RowOptions = {},
): PlanEditor {
  return attributeRow(card, name, options, (field) => {
    function saveOnShiftEnter(event: KeyboardEvent) {
      if (event.key !== 'Enter' || !event.shiftKey) return;

      event.preventDefault();
      field.onCommit?.();
    }

    return (
      <TextArea
        {...field}
        onChange={(text) => field.onChange(text || null)}
        rows={2}
        input={{ onKeyDown: saveOnShiftEnter }}
      />
    );
  });
}

export function numberRow(
  card: string,
  name: FieldOf<number>,
  options: RowOptions & { suffix?: string } = {},
): PlanEditor {
  return attributeRow(card, name, options, (field) => <NumberInput {...field} suffix={options.suffix} />);
}

/** A row for a setting that the plan inherits until the user chooses yes or no. */
export function yesNoRow(card: string, name: FieldOf<boolean>, options: RowOptions = {}): PlanEditor {
  return attributeRow(card, name, options, (field) => <YesNoInput {...field} isClearable />);
}

export function switchRow(card: string, name: FieldOf<boolean>, options: RowOptions = {}): PlanEditor {
  return attributeRow(card, name, options, (field) => <Switch {...field} />);
}
