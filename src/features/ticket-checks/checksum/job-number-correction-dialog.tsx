import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { Fetch } from '@data/persistence/fetch';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import type { RawTicketRow } from '@records/tickets/ticket-checksum';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { correctRawJobNumbers } from './correct-raw-job-numbers';
import type { PlanChecksum } from './plan-checksum';

interface Props {
  rows: readonly RawTicketRow[];
  /** The time range in which the sites recorded the rows. */
  range: PlanChecksum['range'];
  jobNumberSuggestion: string;
  afterSave: () => void;
  onClose: () => void;
}

/** Corrects the job number of several recorded tickets. It proposes their plan's job number. */
export const JobNumberCorrectionDialog = observer(function JobNumberCorrectionDialog(props: Props) {
  const { rows, range, jobNumberSuggestion, afterSave, onClose } = props;
  const { app } = useService(Fetch);
  const rawJobNumbers = uniq(compact(rows.map((row) => row.raw_job_number)));
  const tons = sumBy(rows, (row) => Number(row.tonnage) || 0);

  const form = useForm({
    model: useFormValues({ rawJobNumber: jobNumberSuggestion }),
    rules: () => ({ rawJobNumber: validates.presence() }),
    submit: ({ rawJobNumber }) => correctRawJobNumbers(app, rows, rawJobNumber.trim(), range),
    afterSubmit: afterSave,
  });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title="Correct Job Number"
      description={`${countOf(rows.length, 'ticket')}, ${formatNumber(tons, { precision: 2 })} tons`}
      onClose={onClose}
    >
      <p className="whitespace-pre-line text-ink-muted">
        {`${countOf(rawJobNumbers.length, 'job number')} until now:\n${rawJobNumbers.join('\n')}`}
      </p>
      <TextInput {...form.field('rawJobNumber', { label: 'Job number' })} takesFocus />
    </FormDialog>
  );
});
