import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import type { BtnLook } from '@ui/buttons/btn-look';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type NamedShift, useNameShift } from '../frame/use-name-shift';

const WITH_SHIFT = {
  include: [
    'tender-job-schedule-shift',
    'tender-job-schedule-shift.seller-operations-contact',
    'tender-job-schedule-shift.current-driver-assignment-acknowledgements',
  ],
  meta: { tender_job_schedule_shift: 'current_user_can_acknowledge' },
} satisfies Query;

interface Props {
  /** The working shift, or a copy of it. */
  shift: NamedShift;
  afterSubmit?: () => void;
}

/** Lets the signed-in driver turn an assignment down, and say why. */
export function RefuseButton({ shift, afterSubmit, ...look }: Props & BtnLook) {
  const [isOpen, setIsOpen] = useState(false);

  return (
    <>
      <Btn {...look} onClick={() => setIsOpen(true)}>
        Refuse
      </Btn>
      {isOpen && <RefusalDialog shift={shift} afterSubmit={afterSubmit} onClose={() => setIsOpen(false)} />}
    </>
  );
}

const RefusalDialog = observer(function RefusalDialog({
  shift,
  afterSubmit,
  onClose,
}: Props & { onClose: () => void }) {
  const store = useService(Store);
  const flash = useService(FlashMessages);
  const { userId } = useService(SessionUser);
  const nameShift = useNameShift();

  const form = useForm({
    model: useFormValues({ comment: '' }),
    *submit({ comment }): Flow {
      const values = { tenderJobScheduleShiftId: shift.id, driverId: userId, comment };

      yield* saveValues(store.create('driver-assignment-refusal'), values, WITH_SHIFT);
      flash.success('The driver assignment was successfully refused.');
      afterSubmit?.();
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Refuse Shift"
      description={`You will be taken off ${nameShift(shift)}. Your dispatcher will see why, and only they can put you back.`}
      submitLabel="Refuse Shift"
      submittingLabel="Refusing"
      isDestructive
      onClose={onClose}
    >
      <TextArea {...form.field('comment', { label: 'Reason' })} takesFocus />
    </FormDialog>
  );
});
