import type { Run } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { Form } from '@ui/forms/form';
import type { Step } from '@ui/forms/step';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { RadioGroup } from '@ui/inputs/radio-group';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

export interface StatusOption<Status extends string> {
  value: Status;
  label: string;
  requiresComment?: boolean;
}

interface Props<Status extends string> {
  options: readonly StatusOption<Status>[];
  /** Usually makes the status's action record and answers `saveStatusAction` of it. */
  submit: (newStatus: Status, comment: string | null) => Step;
  onDone?: () => void;
  /** Further fields that a status needs, such as the reason for a cancellation. */
  children?: (newStatus: Status) => ReactNode;
}

/** Moves a record to another status, with a comment. */
export const StatusChangeForm = observer(function StatusChangeForm<Status extends string>(
  props: Props<Status>,
) {
  const { options, submit, onDone, children } = props;
  const blank = { newStatus: options.length === 1 ? (options[0]?.value ?? '') : '', comment: '' };

  const values = useFormValues<{ newStatus: string; comment: string }>(blank);
  const chosen = options.find(({ value }) => value === values.newStatus);

  const form = useForm({
    model: values,
    rules: () => ({
      newStatus: validates.inline(
        () => options.some(({ value }) => value === values.newStatus) || 'Choose a status.',
      ),
      comment:
        options.some(({ value, requiresComment }) => requiresComment && value === values.newStatus) &&
        validates.presence(),
    }),
    submit: () => chosen && submit(chosen.value, values.comment.trim() || null),
    afterSubmit() {
      Object.assign(values, { newStatus: '', comment: '' });
      onDone?.();
    },
  });

  return (
    <Form
      form={form}
      label="Change status"
      submitLabel="Change Status"
      submittingLabel="Changing"
      onCancel={onDone}
    >
      <RadioGroup<string> {...form.field('newStatus')} options={options} />
      {chosen && children?.(chosen.value)}
      <TextArea {...form.field('comment')} rows={2} />
    </Form>
  );
});

/**
 * Saves an action record so that the answer brings its subject's new history. A refused action is dropped.
 * @public
 */
export function saveStatusAction<Action extends BaseModel & { statusChangeIncludes?: readonly string[] }>(
  action: Action,
): Run<Action> {
  return saveValues(action, {}, { include: action.statusChangeIncludes ?? [] });
}
