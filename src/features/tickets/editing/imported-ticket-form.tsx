import { useService } from '@core/services/use-service';
import { waitUntil } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { ShiftAssignmentDialog } from '@features/tickets/linking/shift-assignment-dialog';
import { useShiftLabels } from '@features/tickets/linking/use-shift-labels';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { onEnter } from '@ui/inputs/commit-events';
import { TextInput } from '@ui/inputs/text-input';
import { Confirm } from '@ui/overlays/confirm';
import { RecordSelect } from '@ui/selects/record-select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MaterialTransactionTripForm, type TripFormProps } from './material-transaction-trip-form';
import type { FormMaterial, FormShift } from './records/ticket-forms';
import { SiteSelect } from './site-select';
import type { TicketDialogProps } from './user-ticket-form';

const LINK_QUESTION = {
  title: 'Link without your changes?',
  message: 'What you entered here has not been saved, and is dropped once the ticket is linked.',
  confirmLabel: 'Go On',
  cancelLabel: 'Keep Editing',
};

/** The form of a ticket that came from a supplier's scale. */
export const ImportedTicketForm = observer(function ImportedTicketForm({
  afterSave,
  onClose,
  ...given
}: TicketDialogProps & TripFormProps) {
  const { ticket } = given;
  const model = useViewState(MaterialTransactionTripForm, given);
  const form = useForm({ model, afterSubmit: () => afterSave(ticket.id) });
  const confirm = useService(Confirm);
  const [isLinking, setIsLinking] = useState(false);
  const { fieldScope } = model;

  const openLinkingTask = useTask({ policy: 'drop' }, function* () {
    if (!form.entries.hasChanges || (yield* confirm.ask(LINK_QUESTION))) setIsLinking(true);
  });

  if (isLinking)
    return (
      <ShiftAssignmentDialog
        tickets={[ticket]}
        tenderJobScheduleShiftId={ticket.tenderJobScheduleShiftId}
        jobProductionPlanId={ticket.tenderJobScheduleShift?.jobScheduleShift?.job?.jobProductionPlanId}
        afterChange={() => afterSave(ticket.id)}
        onClose={() => setIsLinking(false)}
      />
    );

  return (
    <FormDialog
      form={form}
      title="Edit Ticket"
      description="Its number, time and weight come from the supplier's scale."
      secondaryActions={<Btn onClick={openLinkingTask.start}>Link or Unlink</Btn>}
      onClose={onClose}
    >
      <FieldScopeShiftPicker form={form} />
      <RecordSelect<FormMaterial>
        {...form.field('materialType', { label: 'Material type' })}
        records={fieldScope.materialTypes}
        labelOf="displayName"
      />
      <FormGrid>
        <SiteSelect {...form.field('origin')} sites={fieldScope.origins} onChange={model.setOrigin} />
        <SiteSelect
          {...form.field('destination')}
          sites={fieldScope.destinations.filter((site) => site !== model.origin)}
        />
      </FormGrid>
    </FormDialog>
  );
});

const FieldScopeShiftPicker = observer(function FieldScopeShiftPicker({
  form,
}: {
  form: FormController<MaterialTransactionTripForm>;
}) {
  const { model } = form;
  const { labelOf, descriptionOf } = useShiftLabels();
  const [isNumberHidden, setIsNumberHidden] = useState(true);
  const findTask = model.findAndSelectTenderJobScheduleShiftByIdTask;

  function find() {
    findTask.start(model.shiftNumber);
    form.waitFor(waitUntil(() => findTask.isIdle));
  }

  return (
    <div className="grid grid-cols-1 gap-2">
      <RecordSelect<FormShift>
        label="Shift"
        hint={
          (model.isRejecting && 'Without a shift, this ticket is rejected, and no longer counts.') ||
          (model.staysRejected &&
            'This ticket stays rejected. To count toward the shift, it has to be submitted and accepted again.')
        }
        isClearable
        records={model.shifts}
        {...{ labelOf, descriptionOf }}
        value={model.tenderJobScheduleShift}
        isDisabled={findTask.isRunning}
        onChange={model.onShiftSelectTask.start}
      />

      {isNumberHidden ? (
        <Btn
          variant="ghost"
          size="sm"
          icon="search"
          className="justify-self-start"
          onClick={() => setIsNumberHidden(false)}
        >
          Find a shift by its number
        </Btn>
      ) : (
        <div className="grid grid-cols-[1fr_auto] items-end gap-2">
          <TextInput
            {...form.field('shiftNumber')}
            takesFocus
            input={{
              onKeyDownCapture: onEnter((event) => {
                if (!model.shiftNumber) return;

                // The user has to see the shift before the ticket is saved.
                event.preventDefault();
                find();
              }),
            }}
          />
          <Btn isDisabled={!model.shiftNumber} isPending={findTask.isRunning} onClick={find}>
            Find
          </Btn>
        </div>
      )}

      <ServerErrors errors={model.onShiftSelectTask.serverErrors} />
    </div>
  );
});
