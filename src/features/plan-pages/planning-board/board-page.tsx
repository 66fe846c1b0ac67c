import { MaterialTypeSelectionSaver } from '@features/plans/lineups/material-type-selection-saver';
import { NewPlanBtn } from '@features/plans/navigation/new-plan-btn';
import { TemplatesPanel } from '@features/plans/templates/templates-panel';
import { splitCommaList } from '@lib/lists/membership';
import { ListFilters } from '@ui/filters/list-filters';
import { useMedia } from '@ui/layout/use-media';
import { PageLayout } from '@ui/page/page-layout';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useBoard } from './board-context';
import { BoardDays } from './days/board-days';
import type { Cargo } from './drops/cargo';
import { BoardMenuItems } from './header/board-menu-items';
import { ToolButtons, ToolMenuItems } from './header/board-tools';
import { DaysPicker } from './header/days-picker';
import { SelectionBar } from './header/selection-bar';
import { BulkMovePanel } from './moves/bulk-move-panel';

export const BoardPage = observer(function BoardPage() {
  const { screen, plans, lineups, bulkMove } = useBoard();
  const { getPlansTask, dateRange } = plans;
  const { loadAllLineupsTask } = lineups;

  // On a phone the days take a line of their own, and the tools go into the menu.
  const isPhone = useMedia().isXs;
  const daysPicker = <DaysPicker screen={screen} />;

  function reload() {
    getPlansTask.reload();
    loadAllLineupsTask.reload();
  }

  return (
    <PageLayout
      title="Planning Board"
      icon="calendar-days"
      width="full"
      isLoading={getPlansTask.isRunning}
      actions={
        <>
          {!isPhone && daysPicker}
          {!isPhone && <ToolButtons />}
          <NewPlanBtn day={dateRange.startOn} />
        </>
      }
      tabs={isPhone && daysPicker}
      menu={
        <>
          {isPhone && <ToolMenuItems />}
          <BoardMenuItems onReload={reload} />
        </>
      }
      toolbar={
        plans.isShowingFilters && (
          <ListFilters screen={screen}>
            <MaterialTypeSelectionSaver
              selectedMaterialTypes={splitCommaList(screen.selectedMaterialTypes)}
            />
          </ListFilters>
        )
      }
    >
      <FailedPart
        from={{
          errors: getPlansTask.errors.length > 0 ? getPlansTask.errors : loadAllLineupsTask.errors,
          retry: reload,
        }}
      />
      {bulkMove.isMovingPlans && <BulkMovePanel />}
      {plans.isBulkChanging && <SelectionBar />}

      <div className="flex gap-4 max-lg:flex-col lg:items-start">
        {plans.isShowingTemplates && <Templates />}
        <BoardDays />
      </div>
    </PageLayout>
  );
});

const Templates = observer(function Templates() {
  const { screen, owner, plans, drag, openDialog } = useBoard();

  return (
    <div className="shrink-0 lg:sticky lg:top-title-bar lg:w-72 print:hidden">
      <TemplatesPanel
        {...{ ...owner, ...plans.dateRange, drag }}
        selectedTemplateIds={screen.selectedTemplateIds}
        setSelectedTemplateIds={(ids) => (screen.selectedTemplateIds = ids)}
        cargoOf={(ids): Cargo => ({ kind: 'templates', ids })}
        onUse={(planIds) => openDialog({ kind: 'copy-plans', planIds })}
      />
    </div>
  );
});
