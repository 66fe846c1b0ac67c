import type { RecordOf } from '@core/store/record-types';
import { stripYear } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';
import { scheduleChangeLineOf } from './schedule-change-line';

/** Shows by how much one change moved a plan's start, such as "6/10 → 6/12 +2 days". */
export const ChangeReportItemTime = observer(function ChangeReportItemTime({
  changeWork,
}: {
  changeWork: RecordOf<'job-production-plan-schedule-change-work'>;
}) {
  const formatDateTime = useFormatDateTime();
  const plan = changeWork.jobProductionPlan;
  if (!plan) return null;

  const zone = zoneOf(plan);
  const line = scheduleChangeLineOf(changeWork, zone);
  if (!line) return <span className="text-ink-muted">No start changed</span>;

  const { earlier, later, isBackward, isSameDay, days } = line;
  const print = (at: Date) =>
    isSameDay
      ? formatDateTime(at, 'LT', { timeZone: zone })
      : stripYear(formatDateTime(at, 'l', { timeZone: zone, asEntered: true }));
  const { timeKind } = changeWork;

  return (
    <span className="inline-flex items-center gap-1.5 tabular-nums">
      {print(earlier)}
      <Icon
        name={isBackward ? 'arrow-left' : 'arrow-right'}
        size="sm"
        label={isBackward ? 'back from' : 'to'}
      />
      {print(later)}
      {timeKind && timeKind !== 'both' && (
        <b title={timeKind} className="rounded-xs bg-sunken px-1 text-xs uppercase">
          {timeKind.charAt(0)}
        </b>
      )}
      {!isSameDay && <b>{`${isBackward ? '-' : '+'}${countOf(days, 'day')}`}</b>}
    </span>
  );
});
