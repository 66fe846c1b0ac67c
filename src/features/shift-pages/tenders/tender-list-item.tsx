import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import { ClassificationOptions } from '@records/option-lists/classification-options';
import { setbackOf } from '@records/plans/status/setback-of';
import { isWithdrawn, openShiftsOf } from '@records/tenders/open-shifts';
import { zoneOf } from '@records/zones/zone-of';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

/** These tenders wait for an answer or need another trucker, so only they are in colour. */
const OPEN_STATUSES = ['offered', 'rejected', 'returned'];

/** Shows a tender in a list. The newest tender comes first. */
export const TenderListItem = observer(function TenderListItem({ tender }: { tender: RecordOf<'tender'> }) {
  const formatDateTime = useFormatDateTime();
  const formatWhen = useFormatWhen();
  const { job } = tender;
  const openShifts = openShiftsOf(tender);
  // If all shifts were withdrawn, the row still shows when they were to start, and how many they were.
  const shifts = openShifts.length > 0 ? openShifts : tender.tenderJobScheduleShifts;
  const [first] = sortByDate(shifts, 'startAt');
  const status = isWithdrawn(tender) ? 'withdrawn' : tender.status;

  // The list loads only the ids of the trailer classes, so their names come from here.
  const { value: classes = [] } = useService(ClassificationOptions).allTrailers;
  const tenderedIds = uniq(
    shifts.map(
      (shift) => shift.lineupTrailerClassificationId ?? shift.jobScheduleShift?.trailerClassificationId,
    ),
  );
  const tenderedClasses = tenderedIds.map((id) => classes.find((each) => each.id === id)?.name);

  return (
    <ListItem
      link={tenderLink(tender)}
      title={formatJobLabel(job?.jobProductionPlan) || job?.jobSite?.name || `Tender #${tender.id}`}
      subtitle={
        <Facts
          of={[
            openShifts.length > 0 && setbackOf(job?.jobProductionPlan),
            first && formatWhen(first.startAt, { timeZone: zoneOf(first) }),
            countOf(shifts.length, 'shift'),
            shifts.some(({ jobScheduleShift }) => jobScheduleShift?.isFlexible) ? 'Flexible' : null,
            tender.isA('broker-tender') ? job?.customer?.companyName : null,
            compact(tenderedClasses).join(', '),
            job?.materialSites.map(({ name }) => name).join(', '),
            tender.createdAt && `Made ${formatDateTime(tender.createdAt, 'MMM D')}`,
          ]}
        />
      }
      aside={<StatusBadge status={status} {...(!OPEN_STATUSES.includes(status ?? '') && { tone: 'grey' })} />}
    />
  );
});
