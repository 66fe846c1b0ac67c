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
import { FailedPart } from '@ui/states/failed-part';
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
  /** Undefined for the usual recipients, until the user types others. */
  toAddresses: string | undefined;
  isTest: boolean;
}

/** Creates a file with the tickets of one day. The server also sends it by e-mail. */
export const CorvaneExportView = observer(function CorvaneExportView() {
  const store = useService(Store);
  const options = useService(CorvaneInboundMaterialTransactionExportMetadata);
  const [generated, setGenerated] = useState<CorvaneExport | null>(null);
  const recipientsOf = ({ toAddresses = options.defaultToAddresses.join(', ') }: Values) => toAddresses;

  const form = useForm({
    model: useFormValues<Values>({
      direction: 'inbound',
      transactionDate: useYesterday(),
      toAddresses: undefined,
      isTest: false,
    }),
    rules: (values) => ({
      transactionDate: validates.presence(),
      toAddresses: validates.inline(
        () =>
          recipientsOf(values)
            .split(',')
            .every((address) => ADDRESS.test(address)) || 'Separate the e-mail addresses by commas',
        { allowBlank: true },
      ),
    }),
    *submit({ direction, ...values }) {
      // Without this wait, a quick user's file would be sent to nobody.
      if (values.toAddresses === undefined && options.isLoading) yield* options.load();

      return yield* saveValues<CorvaneExport>(
        store.create(`corvane-${direction}-material-transaction-export`),
        { ...values, toAddresses: recipientsOf({ direction, ...values }) },
      );
    },
    afterSubmit: (_, saved) => setGenerated(saved),
  });

  // Without this on the button, somebody who only wants the file again would send the firm the same tickets twice.
  const isEmailed = options.isLoading || recipientsOf(form.model).trim() !== '';

  return (
    <PageLayout title="Corvane Ticket Export" icon="file-download" width="narrow">
      {generated ? (
        <CorvaneFile file={generated} onStartOver={() => setGenerated(null)} />
      ) : (
        <Form form={form} submitLabel={isEmailed ? 'Generate and E-Mail File' : 'Generate File'}>
          <SegmentedInput {...form.field('direction')} options={DIRECTIONS} />
          <DateInput {...form.field('transactionDate', { label: 'Tickets of' })} />
          <TextInput
            {...form.field('toAddresses', { label: 'Recipients' })}
            value={recipientsOf(form.model)}
            hint="E-mail addresses, separated by commas"
          />
          <FailedPart heading="The usual recipients could not be loaded" from={options.metadata} />
          <Checkbox {...form.field('isTest', { label: 'Test export' })} />
        </Form>
      )}
    </PageLayout>
  );
});
