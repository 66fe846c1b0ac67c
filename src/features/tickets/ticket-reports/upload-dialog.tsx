import { useService } from '@core/services/use-service';
import { fromPromise } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { useQueryAll } from '@data/loading/use-query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { readAsBase64 } from '@data/uploads/read-as-base64';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

interface Props {
  file: File;
  branchId: string;
  onClose: () => void;
}

/** Asks for the type of a picked report file, by which the server will read it, and uploads the file. */
export const UploadDialog = observer(function UploadDialog({ file, branchId, onClose }: Props) {
  const store = useService(Store);
  const types = useQueryAll('ticket-report-type', { filter: { broker: branchId } });

  const form = useForm({
    model: useFormValues<{ ticketReportTypeId: string | null }>({ ticketReportTypeId: null }),
    rules: () => ({ ticketReportTypeId: validates.presence() }),
    *submit(values) {
      const content = yield* fromPromise(() => readAsBase64(file));
      const report = { ...values, fileName: file.name, file: content };

      yield* saveValues(store.create('ticket-report'), report, {
        include: 'ticket-report-type,ticket-report-dispatches',
      });
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Upload Report"
      description={file.name}
      submitLabel="Upload"
      onClose={onClose}
    >
      <Select
        {...form.field('ticketReportTypeId', { label: 'Type of report' })}
        {...loadingProps(types)}
        options={(types.value ?? []).map(({ id, name }) => ({ value: id, label: name ?? `Type #${id}` }))}
        picksOnlyOption
      />
    </FormDialog>
  );
});
