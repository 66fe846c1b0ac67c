import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { isObject } from '@lib/values/objects';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { PageLayout } from '@ui/page/page-layout';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ExportedFile } from '../exported-file';
import { saleDayRules, useYesterday } from '../sale-days';

const TYPE = 'estrant-zerith-viewpoint-ticket-export';

/** Creates a file for Viewpoint with the tickets of some days and locations. */
export const EstrantExportView = observer(function EstrantExportView() {
  const store = useService(Store);
  const yesterday = useYesterday();
  const [generated, setGenerated] = useState<RecordOf<typeof TYPE> | null>(null);

  const form = useForm({
    model: useFormValues({
      saleDateMin: yesterday,
      saleDateMax: yesterday,
      locationIds: [] as readonly string[],
    }),
    rules: saleDayRules,
    submit: (values) => saveValues(store.create(TYPE), values),
    afterSubmit: (_, saved) => setGenerated(saved),
  });

  const locations = useComputedTask(TYPE, function* (type) {
    const entries = [(yield* store.query(type)).meta.locations].flat().filter(isObject);
    return sortBy(
      entries.map((entry) => ({
        value: String(entry['location-id']),
        label: String(entry.description ?? entry['location-id']),
      })),
      'value',
    );
  });

  return (
    <PageLayout title="Estrant Ticket Export" icon="file-download" width="narrow">
      {generated ? (
        <ExportedFile file={generated} onStartOver={() => setGenerated(null)} />
      ) : (
        <Form form={form} submitLabel="Generate File">
          <FormGrid>
            <DateInput {...form.field('saleDateMin', { label: 'Sold from' })} />
            <DateInput {...form.field('saleDateMax', { label: 'Sold until' })} />
          </FormGrid>
          <MultiSelect<string>
            {...form.field('locationIds', { label: 'Locations' })}
            {...loadingProps(locations)}
            options={locations.value ?? []}
            blankLabel="All locations"
          />
        </Form>
      )}
    </PageLayout>
  );
});
