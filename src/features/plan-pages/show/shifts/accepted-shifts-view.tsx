import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { useFormatShiftStart } from '@features/shifts/plan-shifts/use-format-shift-start';
import { ShiftStatus } from '@features/shifts/rows/shift-status';
import { ShiftTitle } from '@features/shifts/rows/shift-title';
import { TrailerNumber } from '@features/shifts/rows/trailer-number';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AcceptedShifts, SHIFT_FLAGS } from './accepted-shifts';
import { DriverShiftCard } from './driver-shift-card';
import { TruckingMargin } from './trucking-margin';

export const AcceptedShiftsView = observer(function AcceptedShiftsView({
  plan,
}: {
  plan: RecordOf<'job-production-plan'>;
}) {
  const state = useViewState(AcceptedShifts, { plan });
  const { shifts } = state;
  const allowFinancials = useAllowFinancials();
  useRefreshWhileShown(state.load);

  return (
    <LoadedItems
      from={state.load}
      items={shifts}
      empty={{ icon: 'trucker', title: 'No trucker has accepted a shift yet', isCompact: true }}
    >
      {() => (
        <>
          <ServerErrors
            errors={state.toggleTask.serverErrors}
            heading={state.failedOperation}
            className="m-3"
          />

          {/* Not printed, because the printed shifts are for drivers and foremen. */}
          {allowFinancials && (
            <div className="contents print:hidden">
              <TruckingMargin plan={plan} />
            </div>
          )}

          <fieldset className="flex flex-wrap items-center gap-x-5 gap-y-1 bg-sunken px-gutter py-2">
            <legend className="float-left font-medium max-sm:w-full">All shifts</legend>
            {SHIFT_FLAGS.map((flag) => {
              const count = shifts.filter((shift) => shift[flag.name]).length;

              return (
                <Checkbox
                  key={flag.name}
                  label={flag.label}
                  value={count === shifts.length}
                  isIndeterminate={count > 0 && count < shifts.length}
                  onChange={(value) => state.bulkUpdateShifts.start(flag, value)}
                />
              );
            })}
          </fieldset>

          <List aria-label="Accepted shifts">
            {shifts.map((shift) => (
              <AcceptedShift key={shift.id} shift={shift} state={state} />
            ))}
          </List>
        </>
      )}
    </LoadedItems>
  );
});

const AcceptedShift = observer(function AcceptedShift({
  shift,
  state,
}: {
  shift: RecordOf<'tender-job-schedule-shift'>;
  state: AcceptedShifts;
}) {
  const { plan } = state.props;
  const formatShiftStart = useFormatShiftStart(plan);
  const [isShowingCard, setIsShowingCard] = useState(false);
  const { jobScheduleShift: planned } = shift;
  const assignment = planned?.meta.accepted_shift_assignment;
  const start = formatShiftStart(shift.startAt);
  const checkIn = shift.readyToWorkServiceEvent?.occurredAt;

  return (
    <ListItem
      title={
        <ShiftTitle start={start} status={<ShiftStatus shift={shift} />}>
          {assignment?.trucker_company_name}{' '}
          <TrailerNumber trailer={shift.trailer?.number} tractor={shift.tractor?.number} />
        </ShiftTitle>
      }
      subtitle={checkIn && `Checked in at ${formatShiftStart(checkIn)}`}
      onClick={planned ? () => setIsShowingCard(true) : undefined}
    >
      <div className="relative mt-1 flex w-fit flex-wrap gap-x-5 text-ink-muted">
        {SHIFT_FLAGS.map((flag) => (
          <Checkbox
            key={flag.name}
            label={flag.label}
            value={shift[flag.name]}
            onChange={() => state.toggleTask.start(shift, flag)}
          />
        ))}
      </div>

      {planned && isShowingCard && (
        <DriverShiftCard
          planned={planned}
          workingShiftId={shift.id}
          start={start}
          onClose={() => setIsShowingCard(false)}
        />
      )}
    </ListItem>
  );
});
