/*
 * Builds the planning board's page and the states behind it. The outer component creates the
 * states, hands them down through the board context and shows the open dialog; the page inside
 * reads them back and arranges the toolbar, menus, panels and days. Plans come first, because the
 * other states are built on them directly or through one another. Components below ask for a
 * dialog through openDialog and never hold it themselves.
 */
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { DuplicationDefaults } from '@features/plans/duplication/duplication-defaults';
import { MaterialTypeSelectionSaver } from '@features/plans/lineups/material-type-selection-saver';
import { planListLink } from '@features/plans/navigation/day-links';
import { NewPlanBtn } from '@features/plans/navigation/new-plan-btn';
import { TemplatesPanel } from '@features/plans/templates/templates-panel';
import { splitCommaList } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { ServerErrors } from '@ui/errors/server-errors';
import { ListFilters } from '@ui/filters/list-filters';
import { MenuItem, MenuSection } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { BoardContext, type BoardDialog, useBoard } from './board-context';
import { BoardDialogs } from './board-dialogs';
import { BoardCopies } from './copies/board-copies';
import { BoardDays } from './days/board-days';
import { BoardDrag } from './dragging/board-drag';
import { dragProps } from './dragging/drag-props';
import { BoardLineups } from './lineups/board-lineups';
import { BulkMove } from './moves/bulk-move';
import { BulkMovePanel } from './moves/bulk-move-panel';
import { PlanMoves } from './moves/plan-moves';
import { BoardPlans, type BoardProps } from './plans/board-plans';
import { WindowPicker } from './window-picker';

/**
 * The order of the states matters: each takes earlier ones as its props. Bulk moves need the
 * moves, copies need the lineups, and dragging needs both moves and copies, so it comes last.
 */
export const PlanningBoard = observer(function PlanningBoard(props: BoardProps) {
  const plans = useViewState(BoardPlans, props);
  const lineups = useViewState(BoardLineups, { plans });
  const moves = useViewState(PlanMoves, { plans });
  const bulkMove = useViewState(BulkMove, { plans, moves });
  const copies = useViewState(BoardCopies, { plans, lineups });
  const drag = useViewState(BoardDrag, { moves, copies });
  // Kept out of the context value: those who use the board can open a dialog, but opening one does
  // not change what they read.
  const [dialog, openDialog] = useState<BoardDialog | null>(null);

  // Keeps the same object for as long as the states stay the same. Without it, opening a dialog
  // would render this component, make a new context value and render everything that uses the
  // board. React keeps the state setter stable, so it need not be a dependency.
  const board = useMemo(
    () => ({ plans, lineups, moves, bulkMove, copies, drag, openDialog }),
    [plans, lineups, moves, bulkMove, copies, drag],
  );

  return (
    <BoardContext value={board}>
      <BoardPage />
      {dialog && <BoardDialogs dialog={dialog} onClose={() => openDialog(null)} />}
    </BoardContext>
  );
});

/**
 * Separate from the component above because the board context can only be read below its provider.
 */
const BoardPage = observer(function BoardPage() {
  const { plans, lineups, bulkMove } = useBoard();
  const { screen } = plans.props;
  const {
    getPlansTask,
    dateRange: { startOn, endOn },
  } = plans;
  const { loadAllLineupsTask } = lineups;

  const [isShowingFilters, setShowingFilters] = useState(true);
  // The panel starts open if the screen already has templates selected. This is read on the first
  // render only; afterwards the toggle alone decides.
  const [isShowingTemplates, setShowingTemplates] = useState(!!screen.selectedTemplateIds);

  // Serves the menu item and the retry button alike, so a retry loads both plans and lineups,
  // whichever of them failed.
  function reload() {
    getPlansTask.reload();
    loadAllLineupsTask.reload();
  }

  // The loading sign follows the plans alone. Errors from the lineups show only when the plans
  // have none, so one failure is shown at a time. New plans start from the first day of the
  // window, and the list link carries the same window over.
  return (
    <PageLayout
      title="Planning Board"
      icon="calendar-days"
      width="full"
      isLoading={getPlansTask.isRunning}
      actions={
        <>
          <WindowPicker screen={screen} />
          <BtnToggle
            icon="layers"
            activeColor="accent"
            isActive={isShowingTemplates}
            onClick={() => setShowingTemplates(!isShowingTemplates)}
          >
            <span className="max-sm:sr-only">Templates</span>
          </BtnToggle>
          <BtnToggle
            icon="check-square"
            activeColor="accent"
            isActive={plans.isBulkChanging}
            onClick={plans.toggleBulkChanging}
          >
            <span className="max-sm:sr-only">Select</span>
          </BtnToggle>
          <Btn icon="arrow-right" isDisabled={bulkMove.isMovingPlans} onClick={bulkMove.open}>
            Move All
          </Btn>
          <NewPlanBtn day={startOn} />
        </>
      }
      menu={
        <>
          <MenuItem icon="refresh" onClick={reload}>
            Reload
          </MenuItem>
          <MenuItem icon="job-production-plan" link={planListLink(startOn, endOn)}>
            Show as List
          </MenuItem>
          <MenuItem icon="filter" onClick={() => setShowingFilters(!isShowingFilters)}>
            {isShowingFilters ? 'Hide filters' : 'Show filters'}
          </MenuItem>
          <MenuItem
            icon="lineup"
            onClick={() => (lineups.isShowingAllLineups = !lineups.isShowingAllLineups)}
          >
            {lineups.isShowingAllLineups ? 'Hide lineups' : 'Show lineups'}
          </MenuItem>
          <CopySettings />
        </>
      }
      toolbar={
        isShowingFilters && (
          <ListFilters screen={screen}>
            <MaterialTypeSelectionSaver
              selectedMaterialTypes={splitCommaList(screen.selectedMaterialTypes)}
            />
          </ListFilters>
        )
      }
    >
      <ServerErrors
        errors={getPlansTask.errors.length > 0 ? getPlansTask.errors : loadAllLineupsTask.errors}
        onRetry={reload}
      />
      {bulkMove.isMovingPlans && <BulkMovePanel />}
      {plans.isBulkChanging && <SelectionBar />}

      <div className="flex gap-4 max-lg:flex-col lg:items-start">
        {isShowingTemplates && <Templates />}
        <BoardDays />
      </div>
    </PageLayout>
  );
});

/**
 * The first of each pair is the key of a setting in the duplication defaults, the second its
 * label. The keys stay literal types through "as const".
 */
const COPY_SETTINGS = [
  ['copyLaborRequirementsResource', 'Assigned crew members'],
  ['copyEquipmentRequirementsResource', 'Assigned equipment'],
] as const;

/**
 * The settings belong to the DuplicationDefaults service, not to the board's states, so nothing
 * here passes them on to the copies.
 */
const CopySettings = observer(function CopySettings() {
  const defaults = useService(DuplicationDefaults);

  return (
    <MenuSection title="Copies keep">
      {COPY_SETTINGS.map(([setting, label]) => (
        <MenuItem
          key={setting}
          aside={defaults.isOn(setting) ? 'Yes' : 'No'}
          onClick={() => defaults.toggle(setting)}
        >
          {label}
        </MenuItem>
      ))}
    </MenuSection>
  );
});

/**
 * Dismissing the bar leaves selection mode, which also clears the selection.
 */
const SelectionBar = observer(function SelectionBar() {
  const { plans, openDialog } = useBoard();
  // Counts and copies only the selected plans that show. With five selected and two hidden by a
  // filter, the bar says three and hands over three ids; the other two are still selected once the
  // filter is lifted.
  const planIds = plans.selectedPlansForBulkChange.map(({ id }) => id);

  return (
    <AlertBox
      tone="accent"
      size="sm"
      icon="check-square"
      onDismiss={plans.toggleBulkChanging}
      actions={
        <Btn
          size="sm"
          icon="copy"
          isDisabled={planIds.length === 0}
          onClick={() => openDialog({ kind: 'copy-plans', planIds })}
        >
          Copy to…
        </Btn>
      }
    >
      {countOf(planIds.length, 'plan')} selected. Drag one of them onto a day to copy them all.
    </AlertBox>
  );
});

/**
 * The selected templates are stored on the screen, so hiding the panel, which unmounts it, does
 * not lose them.
 */
const Templates = observer(function Templates() {
  const { plans, drag, openDialog } = useBoard();
  const { screen, organizationModelName, organizationId } = plans.props;

  // Templates reach the days in two ways: dragged as a cargo of kind 'templates', or through the
  // same copy dialog that the selection bar opens, which takes template ids as plan ids.
  return (
    <div className="shrink-0 lg:sticky lg:top-title-bar lg:w-72">
      <TemplatesPanel
        {...{ organizationModelName, organizationId, ...plans.dateRange }}
        selectedTemplateIds={screen.selectedTemplateIds}
        setSelectedTemplateIds={(ids) => (screen.selectedTemplateIds = ids)}
        dragPropsFor={(ids) => dragProps(drag, () => ({ kind: 'templates', ids }))}
        onUse={(planIds) => openDialog({ kind: 'copy-plans', planIds })}
      />
    </div>
  );
});
