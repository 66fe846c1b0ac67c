import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { StockMovement } from '@records/inventory/inventory-change';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { plannedPlanIds } from './planned-plans';

const INCLUDES = [
  'seller-operations-contact',
  'accepted-trucker',
  'trailer',
  'job-schedule-shift',
  'job-schedule-shift.job.job-site',
  'job-schedule-shift.job.job-production-plan',
].join(',');

interface Props {
  movement: StockMovement;
  timeZoneId: string;
  onClose: () => void;
}

/** The trucks that are to haul what a forecast counts on. */
export const DispatchedTrucks = observer(function DispatchedTrucks({ movement, timeZoneId, onClose }: Props) {
  const queryAll = useService(QueryAll);
  const formatDateTime = useFormatDateTime();

  const shifts = useComputedTask(plannedPlanIds(movement), function* (planIds) {
    if (planIds.length === 0) return [];

    return yield* queryAll.perform('tender-job-schedule-shift', {
      filter: {
        jobProductionPlan: planIds.join(','),
        cancelled: false,
        'related-tender-status': 'accepted',
        'is-managed': true,
      },
      include: INCLUDES,
    });
  });

  return (
    <Dialog title="Dispatched Trucks" onClose={onClose}>
      <LoadedList
        aria-label="Dispatched trucks"
        from={shifts}
        empty={{
          icon: 'truck',
          title: 'No trucks yet',
          description: 'No accepted shift hauls this material.',
        }}
      >
        {(shift) => (
          <ListItem
            title={shift.acceptedTrucker?.companyName ?? 'Unnamed trucker'}
            subtitle={shift.jobScheduleShift?.job?.jobSite?.name}
            aside={joinPresent(
              [shift.startAt, shift.endAt].map(
                (time) => time && formatDateTime(time, 'LT', { timeZone: timeZoneId }),
              ),
              ' – ',
            )}
          />
        )}
      </LoadedList>
    </Dialog>
  );
});
