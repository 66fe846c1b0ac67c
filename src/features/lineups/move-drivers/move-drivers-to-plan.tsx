import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { LineupOfPlan } from '@features/plans/lineups/lineup-of-plan';
import type { Maybe } from '@lib/values/presence';
import { finish, type Step } from '@ui/forms/step';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { isBrokeredByDefault } from './is-brokered-by-default';
import { MoveDriversForm } from './move-drivers-form';
import type { LineupShiftValues, MovableDriverOption } from './moved-driver-shift-form';

const DISPATCH = {
  autoOfferCustomerTenders: true,
  autoOfferTruckerTenders: true,
  autoAcceptTruckerTenders: false,
};

interface Props {
  planId: string;
  /** When the new shifts begin, until the dispatcher says otherwise. */
  startAt: Maybe<Date>;
  loadDrivers: () => Step<MovableDriverOption[]>;
  /** The drivers have been chosen already. */
  startsPicked?: boolean;
  /** Sends the new shifts out at once, with whatever else of their lineup is ready. */
  isDispatching?: boolean;
  /** Fills this shift in place of making new ones. */
  open?: { shiftId: string; lineUp: (values: LineupShiftValues & { isBrokered: boolean }) => Step };
  /** A driver has a new shift, even if it cannot be sent out, or another driver's move is refused. */
  afterEachMove?: (driverId: Maybe<string>) => void;
  /** `hasGoneOut` is false for shifts that only wait on their lineup. */
  onComplete: (hasGoneOut: boolean) => void;
}

/** Moves drivers to new shifts of a plan, on the lineup that it is on or joins. */
export const MoveDriversToPlan = observer(function MoveDriversToPlan(props: Props) {
  const { planId, startAt, loadDrivers, isDispatching, open, onComplete } = props;
  const store = useService(Store);
  const lineups = useService(LineupOfPlan);

  const [lineupIds] = useState(() => ({ ready: new Set<string>(), dispatched: new Set<string>() }));

  const data = useComputedTask(planId, function* (id) {
    const include = 'zombie-job,job-site,start-site,material-sites';
    const plan = yield* store.find('job-production-plan', id, { include, reload: true });
    const isBrokered = yield* isBrokeredByDefault(plan, plan.customerId);

    const openShift =
      open &&
      (yield* store.find('job-schedule-shift', open.shiftId, { include: 'start-site', reload: true }));

    return { plan, openShift, isBrokered, drivers: yield* finish(loadDrivers()) };
  });

  return (
    <Loaded from={data}>
      {({ plan, openShift, isBrokered, drivers }) => (
        <MoveDriversForm
          jobProductionPlan={plan}
          movableDriverOptions={drivers}
          startsPicked={props.startsPicked}
          jobScheduleShift={{ startAt }}
          openShift={openShift}
          createLineupJobScheduleShift={
            open
              ? (values) => open.lineUp({ ...values, isBrokered })
              : function* (values): Flow {
                  const lineupId = yield* lineups.findOrJoinTask.perform(planId);

                  yield* saveValues(
                    store.create('lineup-job-schedule-shift', {
                      ...values,
                      lineupId,
                      isBrokered,
                      isExpectingTimeCard: plan.areShiftsExpectingTimeCards,
                    }),
                  );
                  if (values.isReadyToDispatch) lineupIds.ready.add(lineupId);
                  props.afterEachMove?.(values.driverId);
                }
          }
          afterMoveDrivers={function* (): Flow {
            for (const lineupId of isDispatching ? lineupIds.ready : []) {
              yield* saveValues(store.create('lineup-dispatch'), { ...DISPATCH, lineupId });

              lineupIds.ready.delete(lineupId);
              lineupIds.dispatched.add(lineupId);
            }
          }}
          onComplete={() => onComplete(lineupIds.dispatched.size > 0)}
        />
      )}
    </Loaded>
  );
});
