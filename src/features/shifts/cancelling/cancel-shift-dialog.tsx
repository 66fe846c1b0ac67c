import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { isCheckedIn } from '@lib/hauling/work-done';
import { FlashMessages } from '@platform/flash/flash-messages';
import { HOURS_ARE_LOST } from '@records/shifts/unpaid-work';
import { AlertBox } from '@ui/alerts/alert-box';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';
import type { ShiftProps } from '../frame/shift';
import { tenderLink } from '../tenders/tender-link';
import { cancelOffer } from './shift-canceller';

/** Cancels one shift of a tender from that shift's page, and then goes to the tender. */
export const CancelShiftDialog = observer(function CancelShiftDialog({
  shift,
  onClose,
}: ShiftProps & { onClose: () => void }) {
  const router = useService(Router);
  const flash = useService(FlashMessages);

  const form = useForm({
    model: useFormValues({ skipTruckerNotifications: false }),
    *submit(values): Flow {
      yield* cancelOffer(shift, values);
      yield* followUp(shift, function* () {
        const tender = yield* shift.load('tender');
        if (tender) yield* all([tender.load('buyer'), tender.load('seller')]);
      });
    },

    afterSubmit() {
      flash.add({ message: 'The shift has been cancelled.', timeout: 5000 });

      if (shift.tender) {
        const { to, params } = tenderLink(shift.tender);
        router.transitionTo(to, { params });
      }

      onClose();
    },
  });

  return (
    <FormDialog
      form={form}
      title="Cancel Shift"
      description="This cannot be undone."
      submitLabel="Cancel Shift"
      submittingLabel="Cancelling"
      cancelLabel="Keep Shift"
      isDestructive
      onClose={onClose}
    >
      {isCheckedIn(shift.brokerShift ?? shift) && (
        <AlertBox title="The driver has checked in">{HOURS_ARE_LOST}</AlertBox>
      )}
      <Checkbox {...form.field('skipTruckerNotifications', { label: 'Do not notify the trucker' })} />
    </FormDialog>
  );
});
