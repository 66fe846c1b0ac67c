import type { Rules } from '@core/validation/rule';
import { Btn } from '@ui/buttons/btn';
import type { BoundField } from '@ui/forms/bound-field';
import { Form } from '@ui/forms/form';
import { finish, type Step } from '@ui/forms/step';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { InlineEditToggle } from './inline-edit-toggle';

export interface InlineEditorProps<Value> {
  label: string;
  value: Value;
  /** What shows while the value is not being edited. Not needed for a text or a number. */
  display?: ReactNode;
  blankLabel?: string;
  isDisabled?: boolean;
  /** A function gets the value that the user has typed. */
  rules?: Rules | ((value: Value) => Rules);
  /** Saves the value. If it fails, the editor stays open with the typed text and the server's error. */
  save: (value: Value) => Step;
  children: (field: BoundField<Value>) => ReactNode;
}

/** Shows one value. The user can edit it in place, and saves it with a button. */
export function InlineEditor<Value>(props: InlineEditorProps<Value>) {
  const { label, value, blankLabel, isDisabled } = props;
  const display = props.display ?? (typeof value === 'string' || typeof value === 'number' ? value : null);

  return (
    <InlineEditToggle {...{ label, display, blankLabel, isDisabled }}>
      {(close) => <StagedEditor {...props} close={close} />}
    </InlineEditToggle>
  );
}

const StagedEditor = observer(function StagedEditor<Value>(
  props: InlineEditorProps<Value> & { close: () => void },
) {
  const { label, value, rules, save, close, children } = props;
  const form = useForm({
    model: useFormValues<{ value: unknown }>({ value }),
    rules: ({ value: typed }) => ({ value: typeof rules === 'function' ? rules(typed as Value) : rules }),
    *submit() {
      if ('value' in editsOf(form.model, { isNew: false })) yield* finish(save(field.value));
    },
    afterSubmit: close,
  });

  // TypeScript cannot tell that a `Value` is no method, so the form gives the field no type.
  const field = form.field('value', { label }) as BoundField<Value>;

  return (
    <Form
      form={form}
      label={label}
      className="gap-2"
      footer={
        <div className="flex gap-2">
          <SubmitButton form={form} size="sm" submitLabel="Save" />
          <Btn size="sm" variant="ghost" isDisabled={form.isSubmitting} onClick={close}>
            Cancel
          </Btn>
        </div>
      }
    >
      {children({ ...field, isLabelHidden: true })}
    </Form>
  );
});
