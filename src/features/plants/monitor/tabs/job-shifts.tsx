import type { RecordOf } from '@core/store/record-types';
import { ShiftFeedbackForm } from '@features/shifts/feedback/shift-feedback-form';
import { sortByDescending } from '@lib/lists/sort-by';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { SiteDay } from '../site-day';

type Shift = RecordOf<'material-site-monitoring.tender-job-schedule-shift'>;

interface Props {
  shifts: readonly Shift[];
  day: SiteDay;
}

/** A job's trucks: those that have checked in first, the latest at the top. */
export const JobShifts = observer(function JobShifts({ shifts, day }: Props) {
  const formatDateTime = useFormatDateTime();
  const [rated, setRated] = useState<Shift>();
  const timeOf = (at: Date | null | undefined) => formatDateTime(at, 'LT', { timeZone: day.timeZoneId });

  if (shifts.length === 0) return <EmptyState isCompact title="No trucks" />;

  const checkedIn = sortByDescending(
    shifts.filter((shift) => shift.readyToWork),
    'checkedInAt',
  );
  const expected = shifts.filter((shift) => !shift.readyToWork);

  return (
    <>
      <List aria-label="Trucks" size="sm">
        {[...checkedIn, ...expected].map((shift) => (
          <ListItem
            key={shift.id}
            title={shift.trailer?.number ?? shift.acceptedTrucker?.companyName ?? 'Truck'}
            subtitle={
              <Facts
                of={[
                  shift.trailer?.number && shift.acceptedTrucker?.companyName,
                  shift.trailer?.mostCommonRawTruckName &&
                    `On tickets as ${shift.trailer.mostCommonRawTruckName}`,
                  `Starts ${timeOf(shift.startAt)} at ${shift.startSite?.name ?? 'the job'}`,
                  countOf(shift.materialTransactions.filter(({ isVoided }) => !isVoided).length, 'load'),
                  ...shift.expectedTimeOfArrivals
                    .slice(-1)
                    .map((estimate) => `Expected ${timeOf(estimate.expectedAt)}`),
                ]}
              />
            }
            aside={
              shift.readyToWork ? (
                <Badge tone="green">Checked in {timeOf(shift.checkedInAt)}</Badge>
              ) : (
                <Badge>Not checked in</Badge>
              )
            }
            actions={<Btn size="sm" icon="star" aria-label="Give feedback" onClick={() => setRated(shift)} />}
          />
        ))}
      </List>

      {rated && (
        <Dialog title="Give Feedback" onClose={() => setRated(undefined)}>
          <ShiftFeedbackForm
            tenderJobScheduleShiftId={rated.id}
            afterCancel={() => setRated(undefined)}
            afterSave={() => {
              setRated(undefined);
              day.jobs.retry();
            }}
          />
        </Dialog>
      )}
    </>
  );
});
