import { useViewState } from '@core/views/use-view-state';
import { BulkRequisitionButton } from '@features/shifts/requisitions/requisition-buttons';
import { toggled } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { CardBody } from '@ui/cards/card';
import { Switch } from '@ui/inputs/switch';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { EmptyState } from '@ui/states/empty-state';
import { Table } from '@ui/tables/table';
import { HeaderCell, RowCell, TableHeader } from '@ui/tables/table-parts';
import { observer } from 'mobx-react-lite';
import { AllocationDialog } from './allocation-dialog';
import { type PlanGroupProps, PlanGroupState } from './plan-group-state';
import { SETTING_OPTIONS, shownFrom } from './shift-columns';
import { ShiftRow } from './shift-row';
import { TruckingActuals } from './trucking-actuals';

/** A plan's working shifts by day, with their time cards. It belongs in a card. */
export const PlanGroup = observer(function PlanGroup(props: PlanGroupProps) {
  const formatWhen = useFormatWhen();
  const group = useViewState(PlanGroupState, props);
  const { plan, columns, selectable } = group;
  const colSpan = columns.length + 3;

  return (
    <>
      <CardBody className="flex flex-wrap items-start gap-2">
        <Btn size="sm" icon="cost-code" onClick={group.allocateCostCodes}>
          Allocate Cost Codes
        </Btn>
        {plan.projectId && (
          <BtnToggle
            size="sm"
            icon="project-actuals"
            isActive={group.isShowingActuals}
            onClick={() => (group.isShowingActuals = !group.isShowingActuals)}
          >
            Trucking Actuals
          </BtnToggle>
        )}
        <ColumnSettings group={group} />
        <div className="ml-auto">
          <OneClickCards group={group} />
        </div>
      </CardBody>

      {group.isShowingActuals && plan.projectId && (
        <TruckingActuals planId={plan.id} projectId={plan.projectId} />
      )}

      {group.shifts.length === 0 ? (
        <EmptyState
          isCompact
          title={
            plan.brokerShiftsAccepted.length > 0
              ? 'No shift matches the filters'
              : 'No trucker has accepted a shift yet'
          }
        />
      ) : (
        <Table aria-label="Time cards" size="sm" className="@container">
          <TableHeader>
            <tr>
              <HeaderCell className="w-px">
                {selectable.length > 0 && (
                  <SelectAllBox
                    selection={group.selection}
                    items={selectable}
                    label="Select all shifts without a card"
                    isLabelHidden
                  />
                )}
              </HeaderCell>
              <HeaderCell>Driver</HeaderCell>
              {columns.map((column) => (
                <HeaderCell key={column.header} type={column.type} className={shownFrom(column)}>
                  {column.header}
                </HeaderCell>
              ))}
              <HeaderCell>
                <span className="sr-only">Actions</span>
              </HeaderCell>
            </tr>
          </TableHeader>

          {group.dateGroups.map(({ date, shifts }) => {
            const isOpen = !group.closedDates.includes(date);

            return (
              <tbody key={date}>
                {plan.isMultiDayPlan && (
                  <RowCell colSpan={colSpan} className="bg-sunken">
                    <Btn
                      size="xs"
                      variant="ghost"
                      icon={isOpen ? 'chevron-down' : 'chevron-right'}
                      aria-expanded={isOpen}
                      className="print:inline-flex"
                      onClick={() => (group.closedDates = toggled(group.closedDates, date))}
                    >
                      {formatWhen(date)} · {countOf(shifts.length, 'shift')}
                    </Btn>
                  </RowCell>
                )}
                {isOpen && shifts.map((shift) => <ShiftRow key={shift.id} shift={shift} group={group} />)}
              </tbody>
            );
          })}
        </Table>
      )}

      {group.shiftsToAllocate.length > 0 && (
        <AllocationDialog
          group={group}
          shifts={group.shiftsToAllocate}
          onClose={() => (group.shiftsToAllocate = [])}
        />
      )}
    </>
  );
});

const ColumnSettings = observer(function ColumnSettings({ group }: { group: PlanGroupState }) {
  return (
    <PopoverPanel
      aria-label="Columns"
      trigger={
        <Btn size="sm" icon="columns">
          Columns
        </Btn>
      }
    >
      <div className="grid grid-cols-2 gap-x-6 gap-y-2">
        {SETTING_OPTIONS.map((option) => (
          <Switch
            key={option}
            label={option}
            value={group.settings[option] ?? false}
            onChange={() => group.setSetting(option)}
          />
        ))}
        <Switch
          label="The drivers' other shifts"
          className="col-span-full border-t pt-2"
          value={group.isShowingDriverDayShifts}
          onChange={(isOn) => (group.isShowingDriverDayShifts = isOn)}
        />
      </div>
    </PopoverPanel>
  );
});

/** Asks the server to create the selected shifts' cards. */
const OneClickCards = observer(function OneClickCards({ group }: { group: PlanGroupState }) {
  return (
    group.selectable.length > 0 && (
      <BulkRequisitionButton
        shiftIds={group.selectedShiftIds}
        onSuccess={() => group.followRequisitionsTask.start()}
      />
    )
  );
});
