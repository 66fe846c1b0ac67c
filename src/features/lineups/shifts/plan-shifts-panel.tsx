import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { countOf } from '@lib/text/pluralize';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { List } from '@ui/lists/list';
import { Menu, MenuItem, MenuSeparator } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { OfferAgainButton } from './assigning/offer-again-button';
import { useFreshAwayMarks } from './away-marks';
import { PanelDialog } from './panel-dialog';
import { type BulkAction, PlanShiftsPanelState, type PlanShiftsProps } from './plan-shifts-panel-state';
import { ShiftRow } from './shift-row';

const VERBS: Record<BulkAction, string> = {
  assign: 'Assign',
  expectations: 'Set expectations of',
  cancel: 'Cancel',
};

interface BarProps {
  panel: PlanShiftsPanelState;
}

/**
 * Lists the shifts of a plan on a lineup. The user assigns truckers and drivers to one shift or to several at once. Put this in
 * a card.
 */
export const PlanShiftsPanel = observer(function PlanShiftsPanel(props: PlanShiftsProps) {
  const panel = useViewState(PlanShiftsPanelState, props);
  const { jobScheduleShifts: shifts, selectedBulkAction: action } = panel;
  useRefreshWhileShown(panel.driversSeenAt);
  useFreshAwayMarks(shifts, zoneOf(panel.plan));

  return (
    <>
      <div className="flex min-h-12 flex-wrap items-center gap-2 bg-sunken px-gutter py-2">
        {action ? <BulkBar panel={panel} action={action} /> : <ActionBar panel={panel} />}
      </div>

      {shifts.length > 0 && (
        <List size="xs" aria-label="Shifts">
          {shifts.map((shift) => (
            <ShiftRow key={shift.id} shift={shift} panel={panel} />
          ))}
        </List>
      )}

      <PanelDialog panel={panel} />
    </>
  );
});

const ActionBar = observer(function ActionBar({ panel }: BarProps) {
  const { length: count } = panel.jobScheduleShifts;

  return (
    <>
      <span className="mr-auto font-medium">{countOf(count, 'shift')}</span>
      <OfferAgainButton shifts={panel.jobScheduleShifts} afterOffer={panel.props.refreshPlan} />
      {count > 1 && (
        <Btn size="sm" icon="trucker" onClick={() => panel.setBulkAction('assign')}>
          Assign Several
        </Btn>
      )}
      <Menu aria-label="More actions for the shifts">
        <MenuItem icon="plus" onClick={() => (panel.dialog = { kind: 'add' })}>
          Add Shifts
        </MenuItem>
        <MenuItem icon="driver" onClick={() => (panel.dialog = { kind: 'move-drivers' })}>
          Move Drivers Here
        </MenuItem>
        <MenuItem icon="truck" onClick={() => (panel.dialog = { kind: 'move-trucks' })}>
          Move Trucks On
        </MenuItem>
        <MenuItem icon="paper-plane" onClick={() => (panel.dialog = { kind: 'dispatches' })}>
          Dispatches
        </MenuItem>
        <MenuItem
          icon="time-card"
          isDisabled={count === 0}
          onClick={() => panel.setBulkAction('expectations')}
        >
          Set Expectations
        </MenuItem>
        <MenuItem icon="circle-info" onClick={() => (panel.dialog = { kind: 'legend' })}>
          Legend
        </MenuItem>
        <MenuSeparator />
        <MenuItem
          icon="ban"
          isDestructive
          isDisabled={count === 0}
          onClick={() => panel.setBulkAction('cancel')}
        >
          Cancel Shifts
        </MenuItem>
      </Menu>
    </>
  );
});

const BulkBar = observer(function BulkBar({ panel, action }: BarProps & { action: BulkAction }) {
  const { length: count } = panel.selectedShiftsForBulkAction;

  return (
    <>
      {panel.selectOptions.map(({ icon, label, shifts, isSelected }) => (
        <BtnToggle
          key={label}
          size="sm"
          variant="ghost"
          icon={icon}
          isActive={isSelected}
          onClick={() => panel.selection.replace(shifts)}
        >
          {label}
        </BtnToggle>
      ))}
      <Btn size="sm" className="ml-auto" onClick={() => panel.setBulkAction(undefined)}>
        Done
      </Btn>
      <Btn
        size="sm"
        variant="primary"
        isDisabled={count === 0}
        isPending={panel.applyBulkActionTask.isRunning}
        onClick={() => panel.applyBulkActionTask.start()}
      >
        {VERBS[action]} {countOf(count, 'shift')}
      </Btn>
    </>
  );
});
