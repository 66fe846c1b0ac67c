import { validates } from '@core/validation/validates';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

export const ReferenceData = observer(function ReferenceData({ plan }: PlanEditorProps) {
  const [isAdding, setIsAdding] = useState(false);
  const entries = Object.entries(plan.referenceData ?? {});

  const required = plan.customer?.planRequiredReferenceDataFields ?? [];
  const missing = required.filter((key) => !plan.referenceData?.[key]);

  const removeTask = useTask({ policy: 'enqueue' }, function* (removed: string) {
    const { [removed]: _, ...referenceData } = plan.referenceData ?? {};
    yield* saveValues(plan, { referenceData });
  });

  return (
    <Card
      title="Reference data"
      subtitle={missing.length > 0 && `Still required: ${missing.join(', ')}.`}
      shouldAnimate={false}
      actions={
        <Btn icon="plus" onClick={() => setIsAdding(true)}>
          Add Reference
        </Btn>
      }
    >
      {entries.length === 0 ? (
        <EmptyState
          isCompact
          title="No references yet"
          description="Keep the plan's numbers from other systems here."
        />
      ) : (
        <List aria-label="Reference data">
          {entries.map(([key, value]) => (
            <ListItem
              key={key}
              title={key}
              subtitle={value}
              actions={
                <Btn
                  variant="ghost"
                  icon="trash-alt"
                  aria-label={`Remove ${key}`}
                  onClick={() => removeTask.start(key)}
                />
              }
            />
          ))}
        </List>
      )}

      {isAdding && <NewReferenceDialog plan={plan} onClose={() => setIsAdding(false)} />}
    </Card>
  );
});

/**
 * The settings name the keys that a plan must have, and those in invoice exports, in lower case. Returns the setting's "po number"
 * for "PO Number", because the plan would lack that key otherwise. Other keys stay as typed.
 */
function keyInSettings({ customer }: PlanEditorProps['plan'], typed: string): string {
  const keys = [
    ...(customer?.planRequiredReferenceDataFields ?? []),
    ...(customer?.planInvoiceExportableReferenceDataFields ?? []),
  ];

  return keys.find((key) => key.toLowerCase() === typed.trim().toLowerCase()) ?? typed;
}

const NewReferenceDialog = observer(function NewReferenceDialog({
  plan,
  onClose,
}: PlanEditorProps & { onClose: () => void }) {
  const form = useForm({
    model: useFormValues({ key: '', value: '' }),
    rules: () => ({ key: validates.presence(), value: validates.presence() }),
    submit: ({ key, value }) =>
      saveValues(plan, { referenceData: { ...plan.referenceData, [keyInSettings(plan, key)]: value } }),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} submitLabel="Save" title="Add Reference" onClose={onClose}>
      <TextInput
        {...form.field('key')}
        hint="A key that the plan has already gets the new value."
        takesFocus
      />
      <TextInput {...form.field('value')} />
    </FormDialog>
  );
});
