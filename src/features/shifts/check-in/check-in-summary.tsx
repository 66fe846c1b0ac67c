import { Badge } from '@ui/badges/badge';
import { useNow } from '@ui/motion/use-now';
import { observer } from 'mobx-react-lite';
import { type CheckInShift, summarizeCheckIns } from './check-in-rules';

interface Props {
  shifts: readonly CheckInShift[];
  onClick?: () => void;
}

/** Counts the drivers of a group of shifts who have checked in. Only problems are in colour. */
export const CheckInSummary = observer(function CheckInSummary({ shifts, onClick }: Props) {
  const { notCheckedIn, lateCheckIns, checkedIn, notStarted } = summarizeCheckIns(shifts, useNow());

  // Counts each driver once, so that the counts add up.
  const onTime = checkedIn.filter((shift) => !lateCheckIns.includes(shift));
  const awaited = notStarted.filter((shift) => !checkedIn.includes(shift));

  const counts = [
    [notCheckedIn.length, 'not checked in', 'red'],
    [lateCheckIns.length, 'checked in late', 'orange'],
    [onTime.length, 'checked in', undefined],
    [awaited.length, 'not started', undefined],
  ] as const;

  return (
    <span className="inline-flex flex-wrap gap-1.5">
      {counts
        .filter(([count]) => count > 0)
        .map(([count, label, tone]) => (
          <Badge key={label} tone={tone} onClick={onClick}>
            {count} {label}
          </Badge>
        ))}
    </span>
  );
});
