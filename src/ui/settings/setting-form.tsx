import { refusal } from '@core/errors/server-error';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Form } from '@ui/forms/form';
import type { FormController } from '@ui/forms/form-controller';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { SettingEditorProps, SettingValues } from './setting-option';

interface SettingFormProps<Staged extends object> {
  editor: Pick<SettingEditorProps, 'model' | 'label' | 'onSave' | 'onCancel'>;
  /** The first values of the inputs. They reach the record only when the user presses Save. */
  initial: Staged;
  /** Set this if the first values are only proposed. Save then stores them, even if the user has changed nothing. */
  isProposal?: boolean;
  toValues: (staged: Staged) => SettingValues;
  /** Returns why the values cannot be saved. Returns nothing if they can. */
  problemOf?: (staged: Staged) => Maybe<string>;
  submitLabel?: string;
  children: (form: FormController<Staged>) => ReactNode;
}

/** The frame of a setting's editor. It holds the values until they are saved, and has Save, Cancel and the server's error. */
export const SettingForm = observer(function SettingForm<Staged extends object>(
  props: SettingFormProps<Staged>,
) {
  const { editor, isProposal, toValues, problemOf, submitLabel = 'Save', children } = props;
  const staged = useFormValues(props.initial);
  const problem = problemOf?.(staged);

  const form = useForm({
    model: staged,
    // Check again, because Enter and Ctrl+S work even if the button is disabled.
    submit() {
      if (problem) throw refusal(problem);
      // If the user has changed nothing, save nothing. Otherwise, the old value could replace a colleague's newer one. If only
      // one of two connected values was changed, both are saved.
      const isLeftAlone = !isProposal && isEmptyObject(editsOf(staged, editor.model));
      return isLeftAlone ? undefined : editor.onSave(toValues(staged));
    },
    afterSubmit: editor.onCancel,
  });

  return (
    <Form
      form={form}
      label={editor.label}
      className="gap-3"
      footer={
        <div className="flex flex-wrap items-center gap-2">
          <SubmitButton
            form={form}
            size="sm"
            submitLabel={submitLabel}
            submittingLabel="Saving"
            isDisabled={Boolean(problem)}
          />
          <Btn size="sm" variant="ghost" isDisabled={form.isSubmitting} onClick={editor.onCancel}>
            Cancel
          </Btn>
          {form.serverErrors.every(({ detail }) => detail !== problem) && (
            <output className="text-xs text-danger-ink">{problem}</output>
          )}
        </div>
      }
    >
      {children(form)}
    </Form>
  );
});
