import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';

const isAcknowledged = (shift: Row) =>
  shift
    .many('current-driver-assignment-acknowledgements')
    .some((answer) => answer.one('driver') === shift.one('seller-operations-contact'));

export const acknowledgeableShifts = resource('tender-job-schedule-shifts', {
  meta: {
    current_user_can_acknowledge: (shift, { user }) =>
      shift.one('seller-operations-contact') === user && !shift.get('cancelled-at') && !isAcknowledged(shift),
  },
});

export const acknowledgements = resource('driver-assignment-acknowledgements', {
  required: ['tender-job-schedule-shift', 'driver'],
  validate(answer) {
    if (answer.one('driver') !== answer.one('tender-job-schedule-shift.seller-operations-contact'))
      throw invalid({ driver: 'is no longer assigned to this shift' });
  },
});
