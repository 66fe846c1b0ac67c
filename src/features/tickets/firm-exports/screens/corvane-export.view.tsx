import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { CorvaneInboundMaterialTransactionExportMetadata } from '@records/ticket-exports/export-metadata';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CorvaneFile, type CorvaneExport } from '../corvane-file';
import { useYesterday } from '../sale-days';

const DIRECTIONS = [
  { value: 'inbound', label: 'Inbound' },
  { value: 'outbound', label: 'Outbound' },
] as const;

const ADDRESS = /^\s*[^\s@]+@[^\s@]+\s*$/;

interface Values {
  direction: CorvaneExport['direction'];
  transactionDate: string;
  toAddresses: string;
  isTest: boolean;
}

/** Creates a file with the tickets of one day. The server also sends it by e-mail. */
export const CorvaneExportView = observer(function CorvaneExportView() {
  const { metadata, defaultToAddresses } = useService(CorvaneInboundMaterialTransactionExportMetadata);

  return (
    <PageLayout title="Corvane Ticket Export" icon="file-download" width="narrow">
      <Loaded from={metadata}>{() => <CorvaneForm recipients={defaultToAddresses.join(', ')} />}</Loaded>
    </PageLayout>
  );
});

const CorvaneForm = observer(function CorvaneForm({ recipients }: { recipients: string }) {
  const store = useService(Store);
  const [generated, setGenerated] = useState<CorvaneExport | null>(null);

  const form = useForm({
    model: useFormValues<Values>({
      direction: 'inbound',
      transactionDate: useYesterday(),
      toAddresses: recipients,
      isTest: false,
    }),
    rules: ({ toAddresses }) => ({
      transactionDate: validates.presence(),
      toAddresses: validates.inline(
        () =>
          toAddresses.split(',').every((address) => ADDRESS.test(address)) ||
          'Separate the e-mail addresses by commas',
        { allowBlank: true },
      ),
    }),
    submit: ({ direction, ...values }) =>
      saveValues<CorvaneExport>(store.create(`corvane-${direction}-material-transaction-export`), values),
    afterSubmit: (_, saved) => setGenerated(saved),
  });

  if (generated) return <CorvaneFile file={generated} onStartOver={() => setGenerated(null)} />;

  return (
    <Form form={form} submitLabel="Generate File">
      <SegmentedInput {...form.field('direction')} options={DIRECTIONS} />
      <DateInput {...form.field('transactionDate', { label: 'Tickets of' })} />
      <TextInput
        {...form.field('toAddresses', { label: 'Recipients' })}
        hint="E-mail addresses, separated by commas"
      />
      <Checkbox {...form.field('isTest', { label: 'Test export' })} />
    </Form>
  );
});
