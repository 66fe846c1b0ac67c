import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { RescheduleShiftDialog } from '@features/shifts/editing/reschedule-shift-dialog';
import { ShiftFormDialog } from '@features/shifts/editing/shift-form-dialog';
import { SplitShiftDialog } from '@features/shifts/editing/split-shift-dialog';
import { PlannedShiftItem } from '@features/shifts/rows/planned-shift-item';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { MenuItem, MenuSeparator } from '@ui/overlays/menu';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { SelectBox } from '@ui/selection/select-box';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { BulkCancel } from './bulk-cancel';
import { BulkMove } from './bulk-move';
import { ShiftListState } from './shift-list-state';
import { useFormatShiftStart } from './use-format-shift-start';

/** Lists the plan form's shifts. The user adds, edits, moves and cancels them there. */
export const ShiftList = observer(function ShiftList({ plan }: { plan: RecordOf<'job-production-plan'> }) {
  const state = useViewState(ShiftListState, { plan });
  const { jobScheduleShifts: shifts, selected } = state;

  return (
    <>
      <Card
        title="Shifts"
        subtitle={shifts.length > 0 ? countOf(shifts.length, 'truck') : undefined}
        shouldAnimate={false}
        actions={
          <Btn size="sm" icon="plus" onClick={() => (state.dialog = { kind: 'add' })}>
            Add Shifts
          </Btn>
        }
      >
        <LoadedItems
          from={state.load}
          items={shifts}
          empty={{
            title: 'No shifts yet',
            description: plan.isTemplateOnly
              ? 'A plan made from this template starts with the shifts that you add here.'
              : 'A shift is one truck for the day. Add some, or build them from the demand of the segments.',
          }}
        >
          {() => (
            <>
              <div className="flex min-h-12 flex-wrap items-center gap-2 bg-sunken px-gutter py-2">
                <SelectAllBox selection={state.selection} items={shifts} className="mr-auto max-sm:w-full" />
                {selected.length > 0 && (
                  <>
                    <BulkMove state={state} />
                    <BulkCancel count={selected.length} onCancel={() => state.cancelTask.perform(selected)} />
                  </>
                )}
              </div>

              <List aria-label="Shifts">
                {shifts.map((shift) => (
                  <ShiftRow key={shift.id} shift={shift} state={state} />
                ))}
              </List>
            </>
          )}
        </LoadedItems>
      </Card>

      <OpenDialog state={state} />
    </>
  );
});

const ShiftRow = observer(function ShiftRow({
  shift,
  state,
}: {
  shift: RecordOf<'job-schedule-shift'>;
  state: ShiftListState;
}) {
  const { plan } = state.props;
  const formatShiftStart = useFormatShiftStart(plan);
  const start = formatShiftStart(shift.startAt);
  const movedStart = formatShiftStart(state.movedStartOf(shift));
  // The list is loaded with its releases. A shift that was just made has none, so nothing is asked for each of them.
  const releases = joinPresent(
    shift.peek('materialPurchaseOrderReleases').map(({ token }) => token),
    ', ',
  );
  const open = (kind: 'add' | 'edit' | 'reschedule' | 'split') => () => (state.dialog = { kind, shift });

  return (
    <PlannedShiftItem
      shift={shift}
      start={joinPresent([start, movedStart], ' → ')}
      timeZoneId={zoneOf(plan)}
      fact={releases && `Release ${releases}`}
      leading={<SelectBox selection={state.selection} item={shift} name={`the ${start} shift`} />}
      onClick={open('edit')}
      menu={
        <>
          <MenuItem icon="edit" onClick={open('edit')}>
            Edit
          </MenuItem>
          <MenuItem icon="copy" onClick={open('add')}>
            Add More Like This
          </MenuItem>
          {!plan.isTemplateOnly && (
            <>
              <MenuItem icon="clock" onClick={open('reschedule')}>
                Reschedule
              </MenuItem>
              <MenuItem icon="columns" onClick={open('split')}>
                Split
              </MenuItem>
            </>
          )}
          {!shift.timeCardId && (
            <>
              <MenuSeparator />
              <MenuItem icon="ban" isDestructive onClick={() => state.cancelTask.start([shift])}>
                Cancel Shift
              </MenuItem>
            </>
          )}
        </>
      }
    />
  );
});

const OpenDialog = observer(function OpenDialog({ state }: { state: ShiftListState }) {
  const { dialog } = state;
  const { plan } = state.props;
  const callbacks = { afterSave: state.refresh, onClose: () => (state.dialog = null) };

  if (!dialog) return null;
  if (dialog.kind === 'reschedule') return <RescheduleShiftDialog shift={dialog.shift} {...callbacks} />;
  if (dialog.kind === 'split') return <SplitShiftDialog shift={dialog.shift} {...callbacks} />;

  return (
    <ShiftFormDialog
      planId={plan.id}
      jobScheduleShiftId={dialog.shift?.id}
      isCreating={dialog.kind === 'add'}
      // A template has no day. Its new shifts take the day of the first one, because the list is sorted by start.
      startAt={
        plan.isTemplateOnly && !dialog.shift ? (state.jobScheduleShifts[0]?.startAt ?? undefined) : undefined
      }
      {...callbacks}
    />
  );
});
