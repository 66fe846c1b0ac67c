import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { BulkRun } from '@data/persistence/bulk-run';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { ticketExpectation } from '@features/shifts/details/ticket-expectation';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact, isPresent } from '@lib/values/presence';
import type { ViewShift } from '@records/lineup-view/shift';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { observer } from 'mobx-react-lite';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

interface Props {
  panel: PlanShiftsPanelState;
  shifts: readonly Seen<ViewShift>[];
}

export const ExpectationsDialog = observer(function ExpectationsDialog({ panel, shifts }: Props) {
  const ids = uniq(compact(shifts.map((shift) => shift.acceptedBrokerTenderJobScheduleShiftId)));

  const form = useForm({
    model: useFormValues<Record<'timeCard' | 'tickets', boolean | null>>({ timeCard: null, tickets: null }),
    *submit({ timeCard, tickets }): Flow {
      if (ids.length === 0 || (timeCard ?? tickets) === null) return;

      const workingShifts = yield* recheck(panel, asShown(ids.map((id) => ({ id }))), {
        noun: 'shift',
        load: () =>
          panel.use(QueryAll).perform('tender-job-schedule-shift', { filter: { id: ids.join(',') } }),
        whyNot: ({ cancelledAt }) => cancelledAt && 'cancelled',
      });

      const valuesFor = (shift: RecordOf<'tender-job-schedule-shift'>) => ({
        ...(isPresent(timeCard) && { explicitIsExpectingTimeCard: timeCard }),
        ...(isPresent(tickets) && ticketExpectation(shift, tickets)),
      });
      const run = new BulkRun<RecordOf<'tender-job-schedule-shift'>>(panel);
      yield* run.change(workingShifts, (shift) => saveValues(shift, valuesFor(shift)));
      run.throwRefusals();
    },
    afterSubmit: panel.finish,
  });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title={`Expectations of ${countOf(ids.length, 'accepted shift')}`}
      description={panel.plan.customer?.companyName}
      onClose={panel.closeDialog}
    >
      {ids.length < shifts.length && (
        <AlertBox>Shifts that no trucker has accepted yet are left as they are.</AlertBox>
      )}
      <YesNoInput {...form.field('timeCard', { label: 'Time card expected' })} />
      <YesNoInput {...form.field('tickets', { label: 'Tickets expected' })} />
    </FormDialog>
  );
});
