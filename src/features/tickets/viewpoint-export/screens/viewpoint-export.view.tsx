import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { fromPromise } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addDays } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { isObject } from '@lib/values/objects';
import { Page } from '@platform/page/page';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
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

const TYPE = 'estrant-zerith-viewpoint-ticket-export';

type Export = RecordOf<typeof TYPE>;

/** Tickets of some days and locations, as a file for Viewpoint. */
export const ViewpointExportView = observer(function ViewpointExportView() {
  const store = useService(Store);
  const page = useService(Page);
  const yesterday = addDays(useService(DateTimeFormatter).today(), -1);
  const [generated, setGenerated] = useState<Export | null>(null);

  const model = useFormValues({
    saleDateMin: yesterday,
    saleDateMax: yesterday,
    locationIds: [] as readonly string[],
  });
  const form = useForm({
    model,
    rules: () => ({
      saleDateMin: validates.presence(),
      saleDateMax: [
        validates.presence(),
        validates.inline(
          () => model.saleDateMax >= model.saleDateMin || 'The last day must not be before the first',
        ),
      ],
    }),
    submit: (values) => saveValues(store.create(TYPE), values),
    afterSubmit: (_, saved) => setGenerated(saved),
  });

  const locations = useComputedTask(TYPE, function* (type) {
    const entries = [(yield* store.query(type)).meta.locations].flat().filter(isObject);
    return sortBy(
      entries.map((entry) => ({ value: String(entry['location-id']), label: String(entry.description) })),
      'value',
    );
  });

  const downloadTask = useTask(function* ({ csv, downloadFilename }: Export) {
    yield* fromPromise(() => page.download(new Blob([csv ?? ''], { type: 'text/csv' }), downloadFilename));
  });

  return (
    <PageLayout title="Viewpoint Export" icon="file-download" width="narrow">
      {generated ? (
        <Card title={generated.downloadFilename}>
          <CardBody className="flex flex-wrap gap-2">
            <Btn variant="primary" onClick={() => downloadTask.start(generated)}>
              Download
            </Btn>
            <Btn onClick={() => setGenerated(null)}>New Export</Btn>
          </CardBody>
        </Card>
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
