import { ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { FormRow, FormRowGroup } from '@spare/forms/form-rows';
import { StepsIndicator } from '@spare/forms/steps-indicator';
import { DateInput } from '@ui/dates/date-input';
import { Specimen } from '@ui/gallery/specimen';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { Form } from './form';
import { FormSection } from './form-section';
import { useForm } from './use-form';
import { useFormValues } from './use-form-values';

const CUSTOMERS = [
  { value: '1', label: 'Hallam Paving' },
  { value: '2', label: 'Ostrander Civil' },
];

const STEPS = ['Job', 'Materials', 'Trucking', 'Review'].map((label) => ({ value: label, label }));

/** A slow server, which refuses the name "Taken". */
function* pretendToSave(name: unknown): Flow {
  yield* sleep(700);
  if (name !== 'Taken') return;

  throw new ServerError([
    { status: '422', detail: 'name - has already been taken', source: { pointer: '/data/attributes/name' } },
  ]);
}

const JobForm = observer(function JobForm({ startsSubmitted }: { startsSubmitted?: boolean }) {
  const job = useFormValues({
    name: '',
    customerId: '',
    startOn: '2024-05-14',
    tons: null as number | null,
    notes: '',
    isNightWork: false,
  });

  const form = useForm({
    model: job,
    isNew: true,
    rules: () => ({
      name: validates.presence(),
      customerId: validates.presence(),
      tons: validates.number({ gt: 0, allowBlank: true }),
    }),
    submit: ({ name }) => pretendToSave(name),
  });

  useEffect(() => {
    if (startsSubmitted) form.submit();
  }, [form, startsSubmitted]);

  return (
    <Form form={form} label={startsSubmitted ? 'Incomplete job' : 'New job'} onCancel={() => {}}>
      <FormSection
        title={startsSubmitted ? 'Incomplete job' : 'Job'}
        description="What is hauled, for whom and when."
        columns={2}
      >
        <TextInput {...form.field('name')} hint="The name “Taken” is refused." />
        <Select {...form.field('customerId')} options={CUSTOMERS} />
        <DateInput {...form.field('startOn')} />
        <NumberInput {...form.field('tons', { label: 'Quantity' })} suffix="tons" />
        <TextArea {...form.field('notes')} rows={2} className="col-span-full" />
        <Checkbox {...form.field('isNightWork')} />
      </FormSection>
    </Form>
  );
});

export function Submitted() {
  return (
    <Specimen title="A form, fresh and after a failed attempt" layout="bare" className="gap-8 lg:grid-cols-2">
      <JobForm />
      <JobForm startsSubmitted />
    </Specimen>
  );
}

function useSaved<Value>(label: string, initial: Value) {
  const [value, setValue] = useState(initial);

  function* save(changed: Value): Flow {
    yield* pretendToSave(changed);
    setValue(changed);
  }

  return { label, value, save };
}

export const SavedAtOnce = observer(function SavedAtOnce() {
  return (
    <Specimen title="Editors that save at once" layout="bare">
      <FormRowGroup title="Defaults">
        <FormRow>
          <TextInput
            {...useAutosave(useSaved('Job name', 'Route 9 overlay'))}
            hint="The name “Taken” is refused."
          />
        </FormRow>
        <FormRow>
          <Select {...useAutosave(useSaved('Default customer', '1'))} options={CUSTOMERS} />
        </FormRow>
        <FormRow>
          <Switch
            {...useAutosave(useSaved('Requires trucking', true))}
            hint="Shifts are offered to truckers."
          />
        </FormRow>
      </FormRowGroup>
    </Specimen>
  );
});

export function InPlace() {
  return (
    <Specimen title="Edited in place, and steps" layout="stack">
      <InlineEditor {...useSaved('Gate', 'North gate, past the scale house')}>
        {(field) => <TextInput {...field} />}
      </InlineEditor>
      <InlineEditor {...useSaved('Remarks', '')}>{(field) => <TextArea {...field} />}</InlineEditor>
      <StepsIndicator steps={STEPS} currentStep="Trucking" />
    </Specimen>
  );
}
