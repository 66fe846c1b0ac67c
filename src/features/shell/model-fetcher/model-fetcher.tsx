import { useService } from '@core/services/use-service';
import type { RecordName } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  /** What the two fields contain at first. */
  id?: string;
  modelName?: string;
  /** Further filters, such as `{ customer: '3' }`. */
  filters?: object;
}

/** Loads any records into the store, where other screens and the developer's tools see them. Only administrators see it. */
export const ModelFetcher = observer(function ModelFetcher({ id = '', modelName = '', filters }: Props) {
  const queryAll = useService(QueryAll);
  const { catalog } = useService(Store);
  const { isAdmin } = useService(SessionUser);
  const [count, setCount] = useState<number>();

  const form = useForm({
    model: useFormValues({ id, modelName }),
    rules: (values) => ({
      modelName: validates.inline(
        () => catalog.has(values.modelName.trim()) || 'No type of record has this name.',
      ),
    }),
    beforeValidate: () => setCount(undefined),
    submit: (values) =>
      queryAll.perform(values.modelName.trim() as RecordName, {
        filter: { ...filters, id: values.id.trim() || undefined },
      }),
    afterSubmit: (_, records) => setCount(records.length),
  });

  if (!isAdmin) return null;

  return (
    <>
      <Form form={form} submitLabel="Fetch data" submittingLabel="Fetching">
        <FormSection columns={2}>
          <TextInput {...form.field('id', { label: 'ID:' })} hint="Leave it blank for every record." />
          <TextInput {...form.field('modelName', { label: 'Model name:' })} placeholder="job-site" />
        </FormSection>
      </Form>

      {count !== undefined && (
        <output>
          <AlertBox tone="green" title={`Loaded ${countOf(count, 'record')}.`} />
        </output>
      )}
    </>
  );
});
