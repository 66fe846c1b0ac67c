import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen, type Shown } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { timesBefore } from '@features/time-cards/card-actions/time-changes';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { standingInvoices } from '@records/invoices/standing-invoices';
import type { ProcessTimeCardTimeChanges } from '@records/time-cards/process-time-card-time-changes';
import type { TimeCardTimeChange } from '@records/time-cards/time-card-time-change';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import type { RowSelection } from '@ui/selection/row-selection';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  /** The changes that wait to be processed. */
  waiting: readonly TimeCardTimeChange[];
  selection: RowSelection<TimeCardTimeChange>;
  afterProcessing: () => void;
}

/** Returns the card's times as text. A colleague may have corrected them since the page was loaded, and the change would undo that. */
const timesToReplace = (change: Seen<TimeCardTimeChange>) =>
  JSON.stringify(timesBefore(change, change.timeCard));

/** Selects time changes that wait, and has the server apply them to their time cards. */
export const ProcessTimeChanges = observer(function ProcessTimeChanges({
  waiting,
  selection,
  afterProcessing,
}: Props) {
  const [shown, setShown] = useState<Shown<string>>();
  const selected = selection.among(waiting);

  return (
    <div className="flex min-h-10 flex-wrap items-center gap-3 print:hidden">
      <SelectAllBox selection={selection} items={waiting} />
      {selected.length > 0 && (
        <Btn variant="primary" size="sm" onClick={() => setShown(asShown(selected, timesToReplace))}>
          Process
        </Btn>
      )}
      {shown && (
        <ProcessDialog shown={shown} afterProcessing={afterProcessing} onClose={() => setShown(undefined)} />
      )}
    </div>
  );
});

interface DialogProps extends Pick<Props, 'afterProcessing'> {
  shown: Shown<string>;
  onClose: () => void;
}

const ProcessDialog = observer(function ProcessDialog({ shown, afterProcessing, onClose }: DialogProps) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const flashMessages = useService(FlashMessages);

  const form = useForm({
    model: useFormValues({ deleteUnprocessed: false }),
    *submit(values): Flow<ProcessTimeCardTimeChanges | undefined> {
      const changes = yield* recheck(queryAll, shown, {
        noun: 'time change',
        load: (ids) => queryAll.byIds('time-card-time-change', ids, { include: 'time-card.invoices' }),
        whyNot: (change, times) =>
          (change.isProcessed && 'processed') || (timesToReplace(change) !== times && 'out of date'),
      });
      if (changes.length === 0) return undefined;

      const invoices = changes.flatMap(({ timeCard }) => standingInvoices(timeCard?.invoices ?? []));

      return yield* saveValues(store.create('process-time-card-time-changes'), {
        ...values,
        // The earliest first. Otherwise, it would replace a later change of the same card.
        timeCardTimeChangeIds: sortBy(changes, 'id').map(({ id }) => id),
        invoiceIds: uniq(invoices.map(({ id }) => id)),
      });
    },
    afterSubmit(_, request) {
      if (request) flashMessages[request.isSuccessful === false ? 'error' : 'success'](outcomeOf(request));
      afterProcessing();
      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title={`Process ${countOf(shown.size, 'Time Change')}`}
      description="The time cards get the new times, and invoices that bill them are revised."
      submitLabel="Process Changes"
      onClose={onClose}
    >
      <Checkbox {...form.field('deleteUnprocessed', { label: 'Delete changes that cannot be applied' })} />
    </FormDialog>
  );
});

function outcomeOf({ results, messages, timeCardTimeChangeIds }: ProcessTimeCardTimeChanges): string {
  const all = countOf(timeCardTimeChangeIds?.length ?? 0, 'time change');
  if (!results) return `${all} sent to be processed.`;

  const refused = results.filter(([isSuccessful]) => !isSuccessful).length;
  if (refused === 0) return `${all} processed.`;

  const reasons = [messages].flat().filter((message) => typeof message === 'string');
  return joinPresent([`${refused} of ${all} could not be processed.`, ...reasons], ' ');
}
