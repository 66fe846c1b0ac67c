import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { PellmarZerithViewpointTicketExportMetadata } from '@records/ticket-exports/export-metadata';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { PageLayout } from '@ui/page/page-layout';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ExportedFile } from '../exported-file';
import { saleDayRules, useYesterday } from '../sale-days';

const TYPE = 'pellmar-zerith-viewpoint-ticket-export';

/** Creates a file with the tickets of some days and locations. The user chooses a template for its layout. */
export const PellmarExportView = observer(function PellmarExportView() {
  const store = useService(Store);
  const choices = useService(PellmarZerithViewpointTicketExportMetadata);
  const yesterday = useYesterday();
  const [generated, setGenerated] = useState<RecordOf<typeof TYPE> | null>(null);

  const form = useForm({
    model: useFormValues({
      saleDateMin: yesterday,
      saleDateMax: yesterday,
      locationIds: [] as readonly string[],
      templateName: null as string | null,
      omitHeaderRow: false,
      downloadFilename: '',
    }),
    rules: (model) => ({ ...saleDayRules(model), templateName: validates.presence() }),
    submit: (values) => saveValues(store.create(TYPE), values),
    afterSubmit: (_, saved) => setGenerated(saved),
  });

  const templates = [
    ...inGroup('Own', choices.qzkTemplateNames),
    ...inGroup('Vendors', choices.vendorTemplateNames),
  ].map(({ name, description, group }) => ({ value: name, label: description, group }));

  const locations = [
    ...inGroup('Own', choices.qzkLocations),
    ...inGroup('Vendors', choices.vendorLocations),
  ].map(({ id, description, group }) => ({ value: String(id), label: description, group }));

  return (
    <PageLayout title="Pellmar Ticket Export" icon="file-download" width="narrow">
      {generated ? (
        <ExportedFile file={generated} onStartOver={() => setGenerated(null)} />
      ) : (
        <Form form={form} submitLabel="Generate File">
          <FormGrid>
            <DateInput {...form.field('saleDateMin', { label: 'Sold from' })} />
            <DateInput {...form.field('saleDateMax', { label: 'Sold until' })} />
          </FormGrid>
          <Select
            {...form.field('templateName', { label: 'Template' })}
            {...loadingProps(choices.metadata)}
            options={templates}
          />
          <MultiSelect<string>
            {...form.field('locationIds', { label: 'Locations' })}
            {...loadingProps(choices.metadata)}
            options={locations}
            blankLabel="All locations"
          />
          <TextInput
            {...form.field('downloadFilename', { label: 'File name' })}
            hint="If blank, the file is named after the template, locations and days."
          />
          <Checkbox {...form.field('omitHeaderRow', { label: 'Leave out the header row' })} />
        </Form>
      )}
    </PageLayout>
  );
});

const inGroup = <Choice extends object>(group: string, choices: readonly Choice[] = []) =>
  choices.map((choice) => ({ ...choice, group }));
