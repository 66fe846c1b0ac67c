import { useService } from '@core/services/use-service';
import { joinLoadables } from '@core/tasks/loadable';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { MovementTabs } from '@features/equipment/dispatching/movement-tabs';
import { EquipmentPicker } from '@features/record-controls/pickers/crew-pickers';
import { addDays } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { DragLayer } from '@ui/drag/drag-layer';
import { Switch } from '@ui/inputs/switch';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useBoard } from './board-context';
import { BoardDialogs } from './board-dialogs';
import { CustomizeMenu } from './customize-menu';
import { BoardDay } from './days/board-day';
import { DriversPanel } from './drivers/drivers-panel';
import { EarlierMoves } from './earlier-moves';
import { FleetPanel } from './fleet/fleet-panel';
import { SelectionBar } from './selection-bar';

/** Somebody may call in sick while the board is open. */
const ABSENCES_REFRESH_MS = 15 * 60_000;

const NO_MATCH = { icon: 'search', title: 'Nothing matches these filters' } as const;
const NONE = {
  icon: 'equipment-movement',
  title: 'Nothing is to be moved on these days',
  description: 'A plan that needs a machine brought by lowboy shows here.',
} as const;

export const BoardPage = observer(function BoardPage() {
  const { lists, absences, screen, brokerId, drag, dialog, closeDialog, openDialog } = useBoard();
  useRefreshWhileShown(absences.loading, { every: ABSENCES_REFRESH_MS });
  const [isShowingFleet, setShowingFleet] = useState(screen.equipmentIds.length > 0);
  const { startOn, endOn } = screen.dateRange;
  const { today } = useService(NavHierarchy);
  const isFiltered = screen.equipmentIds.length > 0 || screen.showTripsWithIncompleteStops;

  const shift = (days: number) =>
    screen.setDateRange({ startOn: addDays(startOn, days), endOn: addDays(endOn, days) });
  const loads = [lists.movesTask, lists.plansTask, lists.tripsTask];

  return (
    <PageLayout
      title="Equipment Moves"
      icon="equipment-movement"
      width="full"
      isLoading={loads.some(({ isRunning }) => isRunning)}
      tabs={<MovementTabs />}
      actions={
        <>
          <BtnToggle
            icon="equipment"
            isActive={isShowingFleet}
            onClick={() => setShowingFleet(!isShowingFleet)}
          >
            Equipment
          </BtnToggle>
          <CustomizeMenu />
          <Btn variant="primary" icon="plus" onClick={() => openDialog({ kind: 'new-move', day: today })}>
            New Move
          </Btn>
        </>
      }
      menu={
        <MenuItem
          icon="refresh"
          onClick={() => {
            lists.refreshAll();
            absences.loading.retry();
          }}
        >
          Reload
        </MenuItem>
      }
      toolbar={
        <>
          <div className="flex items-center gap-1 max-sm:w-full max-sm:justify-between">
            <Btn variant="ghost" icon="chevron-left" aria-label="A day earlier" onClick={() => shift(-1)} />
            <DateRangeFilter
              label="Days"
              isLabelHidden
              offersSingleDay
              value={screen.dateRange}
              onChange={screen.setDateRange}
            />
            <Btn variant="ghost" icon="chevron-right" aria-label="A day later" onClick={() => shift(1)} />
          </div>
          <div className="w-64 max-sm:w-full">
            <EquipmentPicker
              label="Equipment"
              isLabelHidden
              isMultiple
              isGrouped
              branchId={brokerId}
              blankLabel="All equipment"
              value={screen.equipmentIds}
              onChange={(ids: string[]) => (screen.equipment = ids.join(','))}
            />
          </div>
          <Switch
            label="Unfinished Trips"
            value={screen.showTripsWithIncompleteStops}
            onChange={(isOn) => (screen.showTripsWithIncompleteStops = isOn)}
          />
        </>
      }
    >
      <FailedPart from={joinLoadables<unknown>(loads)} />
      <EarlierMoves />
      <SelectionBar />

      <div className="flex gap-4 max-lg:flex-col lg:items-start">
        <div className="@container flex min-w-0 grow flex-col gap-3 max-lg:order-1">
          {!lists.isLoading && lists.isEmpty && <EmptyState isCompact {...(isFiltered ? NO_MATCH : NONE)} />}
          {lists.days.map((day) => (
            <BoardDay key={day} day={day} />
          ))}
        </div>
        <div className="flex shrink-0 flex-col gap-3 max-lg:contents lg:sticky lg:top-title-bar lg:max-h-[calc(100dvh-var(--title-bar-height))] lg:w-72 lg:overflow-y-auto print:hidden">
          <div className="max-lg:order-2">
            <DriversPanel />
          </div>
          {isShowingFleet && <FleetPanel />}
        </div>
      </div>

      <DragLayer drag={drag} />
      {dialog && <BoardDialogs dialog={dialog} onClose={closeDialog} />}
    </PageLayout>
  );
});
