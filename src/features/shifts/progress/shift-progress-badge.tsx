import type { Maybe } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { useNow } from '@ui/motion/use-now';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { type ProgressingShift, type ShiftProgress, shiftStatus } from './shift-progress';

const LOOKS: Record<ShiftProgress, [label: string, tone: Tone]> = {
  'shift-cancelled': ['Cancelled', 'red'],
  created: ['Scheduled', 'grey'],
  upcoming: ['Starts soon', 'blue'],
  started: ['Not checked in', 'orange'],
  'has-check-in': ['Checked in', 'green'],
  'is-over-max-hours': ['No time card', 'orange'],
  'time-card-not-submitted': ['Card not submitted', 'orange'],
  'time-card-pre-approving': ['Card in review', 'blue'],
  'time-card-submitted': ['Card submitted', 'yellow'],
  'time-card-approved': ['Card approved', 'green'],
};

export const ShiftProgressBadge = observer(function ShiftProgressBadge({
  shift,
}: {
  shift: ProgressingShift & { isExpectingTimeCard: Maybe<boolean> };
}) {
  const status = shiftStatus(shift, useNow());
  const [label, tone] = LOOKS[status];
  const needsNoCard = status === 'is-over-max-hours' && shift.isExpectingTimeCard === false;

  return (
    <Badge hasDot tone={needsNoCard ? 'grey' : tone}>
      {label}
    </Badge>
  );
});
