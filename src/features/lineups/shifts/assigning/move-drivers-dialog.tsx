import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { MoveDriversForm } from '@features/lineups/move-drivers/move-drivers-form';
import type { MovableDriverOption } from '@features/lineups/move-drivers/moved-driver-shift-form';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import type { ViewLineup } from '@records/lineup-view/lineup';
import { SHIFT_META } from '@records/lineup-view/queries';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { PlanShifts } from '../plan-shifts';
import { isBrokeredByDefault } from './is-brokered-by-default';

interface Props {
  panel: PlanShifts;
  lineup: ViewLineup;
}

export const MoveDriversDialog = observer(function MoveDriversDialog({ panel, lineup }: Props) {
  const store = panel.use(Store);
  const data = useComputedTask(panel.plan.id, function* (planId) {
    const include = 'zombie-job,job-site,start-site,material-sites';
    const plan = yield* store.find('job-production-plan', planId, { include, reload: true });

    const isBrokered = yield* isBrokeredByDefault(panel, plan.customerId);

    return { plan, isBrokered, options: yield* movableDrivers({ panel, lineup }) };
  });

  return (
    <Dialog
      size="lg"
      title="Move Drivers Here"
      description={formatJobName(panel.plan)}
      onClose={panel.finish}
    >
      <Loaded from={data}>
        {({ plan, isBrokered, options }) => (
          <MoveDriversForm
            jobProductionPlan={plan}
            movableDriverOptions={options}
            jobScheduleShift={panel.jobScheduleShifts.at(-1) ?? panel.plan}
            createLineupJobScheduleShift={(values) =>
              saveValues(
                store.create('lineup-job-schedule-shift', {
                  ...values,
                  lineupId: lineup.id,
                  isBrokered,
                  isExpectingTimeCard: plan.areShiftsExpectingTimeCards,
                }),
              )
            }
            onComplete={panel.finish}
          />
        )}
      </Loaded>
    </Dialog>
  );
});

/** The drivers of the branch's other plans whose shifts start in the lineup's window. */
function* movableDrivers({ panel, lineup }: Props): Flow<MovableDriverOption[]> {
  const { startAtMin, startAtMax } = lineup;
  if (!startAtMin || !startAtMax) return [];

  const shifts = yield* panel.use(QueryAll).perform('lineup-view-only.job-schedule-shift', {
    filter: {
      broker: panel.props.branchId,
      'start-at-min': startAtMin.toISOString(),
      'start-at-max': startAtMax.toISOString(),
    },
    include: 'accepted-broker-tender-job-schedule-shift',
    meta: SHIFT_META,
  });

  const options = shifts.flatMap((shift) => {
    const { acceptedBrokerTenderJobScheduleShiftId: id, meta } = shift;
    const isMovable = !shift.cancelledAt && shift.hasDriver && !panel.jobScheduleShifts.includes(shift);

    return id && isMovable ? [{ ...meta.accepted_shift_assignment, tender_job_schedule_shift_id: id }] : [];
  });

  return sortBy(options, (option) => option.driver_name);
}
