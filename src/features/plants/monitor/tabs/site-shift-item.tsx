import type { RecordOf } from '@core/store/record-types';
import { ShiftFeedbackForm } from '@features/shifts/feedback/shift-feedback-form';
import { useFormatShiftStart } from '@features/shifts/plan-shifts/use-format-shift-start';
import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { arrivalEstimateOf } from '@records/shift-changes/arrival-estimate-of';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { MenuItem } from '@ui/overlays/menu';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

export type SiteShift = RecordOf<'material-site-monitoring.tender-job-schedule-shift'>;

export interface SiteShiftProps {
  shift: SiteShift;
  /** The day that the page shows. A truck of its jobs may start on another one. */
  day: Day;
  timeZoneId: Zone;
  /** Called after the user has given feedback on the truck. */
  afterUpdate: () => void;
}

export function truckNameOf({ trailer, acceptedTrucker }: SiteShift): string {
  return trailer?.number ?? acceptedTrucker?.companyName ?? 'Truck';
}

/** Shows a truck that is on its way to a site or works there. */
export const SiteShiftItem = observer(function SiteShiftItem({
  shift,
  day,
  timeZoneId,
  afterUpdate,
}: SiteShiftProps) {
  const formatDateTime = useFormatDateTime();
  const formatStart = useFormatShiftStart({ startOn: day, timeZoneId });
  const [shown, setShown] = useState<'names' | 'estimates'>();
  const [isRating, setIsRating] = useState(false);
  const timeOf = (at: Date | null | undefined) => formatDateTime(at, 'LT', { timeZone: timeZoneId });

  const { trailer, acceptedTrucker } = shift;
  const names = trailer?.rawTruckNameStatistics ?? [];
  const estimates = sortByDescending(shift.expectedTimeOfArrivals, 'createdAt');
  const latest = arrivalEstimateOf(shift);
  const toggle = (part: 'names' | 'estimates') => setShown(shown === part ? undefined : part);

  return (
    <ListItem
      title={truckNameOf(shift)}
      subtitle={
        <Facts
          of={[
            trailer?.number && acceptedTrucker?.companyName,
            trailer?.mostCommonRawTruckName && `On tickets as ${trailer.mostCommonRawTruckName}`,
            `Starts ${formatStart(shift.startAt)} at ${shift.startSite?.name ?? 'the job'}`,
            countOf(shift.materialTransactions.filter(({ isCounted }) => isCounted).length, 'load'),
            latest && (latest.expectedAt ? `Expected ${timeOf(latest.expectedAt)}` : 'Arrival not sure yet'),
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
      menu={
        <>
          <MenuItem icon="star" onClick={() => setIsRating(true)}>
            Give Feedback
          </MenuItem>
          {names.length > 1 && (
            <MenuItem icon="truck" onClick={() => toggle('names')}>
              {shown === 'names' ? 'Hide Names on Tickets' : 'Names on Tickets'}
            </MenuItem>
          )}
          {estimates.length > 0 && (
            <MenuItem icon="clock" onClick={() => toggle('estimates')}>
              {shown === 'estimates' ? 'Hide Arrival Estimates' : 'Arrival Estimates'}
            </MenuItem>
          )}
        </>
      }
    >
      {shown === 'names' && (
        <p className="text-sm text-ink-muted">
          On tickets as {names.map((each) => each.raw_truck_name).join(', ')}
        </p>
      )}
      {shown === 'estimates' && (
        <ul aria-label="Arrival estimates" className="text-sm text-ink-muted">
          {estimates.map((estimate) => (
            <li key={estimate.id}>
              {joinPresent(
                [
                  estimate.expectedAt ? `Expected ${timeOf(estimate.expectedAt)}` : 'Not sure yet',
                  `said at ${timeOf(estimate.createdAt)}`,
                  estimate.createdBy?.name,
                  estimate.note,
                ],
                ' · ',
              )}
            </li>
          ))}
        </ul>
      )}
      {isRating && (
        <Dialog
          title="Give Feedback"
          description={joinPresent([trailer?.number, acceptedTrucker?.companyName], ' · ')}
          onClose={() => setIsRating(false)}
        >
          <ShiftFeedbackForm
            tenderJobScheduleShiftId={shift.id}
            afterCancel={() => setIsRating(false)}
            afterSave={() => {
              setIsRating(false);
              afterUpdate();
            }}
          />
        </Dialog>
      )}
    </ListItem>
  );
});
