import { useService } from '@core/services/use-service';
import { Tries } from '@data/persistence/tries';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { SessionUser } from '@session/user/session-user';
import type { BtnLook } from '@ui/buttons/btn-look';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { useState } from 'react';

interface Props extends BtnLook {
  /** The working shift. */
  shift: { id: string };
  /** Reload a light copy of the shift here. The full record updates by itself. */
  afterSave?: () => void;
}

/** Lets the signed-in driver confirm that they will drive the shift. */
export function AcknowledgeButton({ shift, afterSave, ...look }: Props) {
  const store = useService(Store);
  const sessionUser = useService(SessionUser);

  const [tries] = useState(() => new Tries());

  const acknowledge = () =>
    tries.run(() =>
      trySave(
        store.create('driver-assignment-acknowledgement'),
        { tenderJobScheduleShiftId: shift.id, driverId: sessionUser.userId },
        {
          include: 'tender-job-schedule-shift,created-by',
          meta: { tender_job_schedule_shift: 'current_user_can_acknowledge' },
          successMessage: 'The driver assignment was acknowledged.',
          onSuccess: afterSave,
        },
      ),
    );

  return (
    <ClickTaskButton icon="thumbs-up" {...look} onClick={acknowledge}>
      Acknowledge
    </ClickTaskButton>
  );
}
