import { useService } from '@core/services/use-service';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { UnitOptions } from '@records/option-lists/unit-options';
import { onDemand } from '@ui/loading/on-demand';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { observer } from 'mobx-react-lite';
import { loadEarlierTickets, loadFormShift, loadRejection, loadTicketForm } from './load-ticket-form';
import { type TicketDialogProps, UserTicketForm } from './user-ticket-form';

/** Drivers edit only tickets that they have entered themselves, so their day does not load the other form. */
const ImportedTicketForm = onDemand(
  async () => (await import('./imported-ticket-form')).ImportedTicketForm,
  null,
);

/** Edits a ticket, in the form that suits its source. */
export const EditTicketDialog = observer(function EditTicketDialog({
  ticketId,
  ...dialog
}: TicketDialogProps & { ticketId: string }) {
  const { app, unitsOfMeasure } = useService(UnitOptions);
  const loaded = useComputedTask(ticketId, function* (id) {
    const data = yield* loadTicketForm(app, id);
    if (!data.isUserGenerated) return data;

    const { units, onShift, rejection } = yield* all({
      rejection: spawn(app, () => orIfFailed(loadRejection(app, data.ticket), undefined)),
      units: unitsOfMeasure.load(),
      onShift: data.shift ? loadEarlierTickets(app, data.shift.id) : [],
    });
    const earlierTickets = onShift?.filter((ticket) => ticket !== data.ticket);

    return { ...data, units, earlierTickets, rejection };
  });

  const data = loaded.value;
  if (!data) return <LoadingDialog title="Edit Ticket" from={loaded} onClose={dialog.onClose} />;

  return data.isUserGenerated ? (
    <UserTicketForm
      {...dialog}
      ticket={data.ticket}
      shift={data.shift}
      units={data.units}
      earlierTickets={data.earlierTickets}
      rejection={data.rejection}
      afterDelete={data.isOwn ? dialog.afterDelete : undefined}
    />
  ) : (
    <ImportedTicketForm {...dialog} ticket={data.ticket} fieldScope={data.fieldScope} />
  );
});

/** Enters a load of a working shift. */
export const NewTicketDialog = observer(function NewTicketDialog({
  shiftId,
  ...dialog
}: TicketDialogProps & { shiftId: string }) {
  const { app, unitsOfMeasure } = useService(UnitOptions);
  const loaded = useComputedTask(shiftId, (id) =>
    all({
      shift: loadFormShift(app, id),
      earlierTickets: loadEarlierTickets(app, id),
      units: unitsOfMeasure.load(),
    }),
  );

  return loaded.value ? (
    <UserTicketForm {...dialog} {...loaded.value} />
  ) : (
    <LoadingDialog title="New Ticket" from={loaded} onClose={dialog.onClose} />
  );
});
