import type { RecordOf } from '@core/store/record-types';
import { tenderLink } from '@features/shifts/tenders/tender-link';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatJobLabel } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

export const TenderListItem = observer(function TenderListItem({ tender }: { tender: RecordOf<'tender'> }) {
  const formatDateTime = useFormatDateTime();
  const { job, tenderJobScheduleShifts: shifts } = tender;
  const [first] = sortByDate(shifts, 'startAt');

  return (
    <ListItem
      link={tenderLink(tender)}
      title={formatJobLabel(job?.jobProductionPlan) || job?.jobSite?.name || `Tender #${tender.id}`}
      subtitle={
        <Facts
          of={[
            first && formatDateTime(first.startAt, 'ddd, MMM D, LT', { timeZone: first.timeZoneId }),
            countOf(shifts.length, 'shift'),
            shifts.some(({ jobScheduleShift }) => jobScheduleShift?.isFlexible) ? 'Flexible' : null,
            tender.isA('broker-tender') ? job?.customer?.companyName : null,
            job?.materialSites.map(({ name }) => name).join(', '),
          ]}
        />
      }
      aside={<StatusBadge status={tender.status} />}
    />
  );
});
