import { Btn } from '@ui/buttons/btn';
import { FilterControl } from '@ui/filters/filter-control';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { CrewNav } from '../navigation/crew-nav';
import { useCrewBoard } from './board-context';
import { SelectionBar } from './bulk/selection-bar';
import { BoardGrid } from './cells/board-grid';
import { BoardForecast } from './header/board-forecast';
import { BoardTools } from './header/board-tools';
import { PlanFinder } from './header/plan-finder';

export const CrewBoardPage = observer(function CrewBoardPage() {
  const { screen, selection, isShowingForecast, customerIds, range, props, reload, openDialog, loads } =
    useCrewBoard();
  const failed = loads.filter(({ errors }) => errors.length > 0);

  return (
    <PageLayout
      title="Crew Board"
      icon="table"
      width="full"
      isLoading={loads.some(({ isRunning }) => isRunning)}
      actions={
        <>
          <Btn icon="refresh" onClick={reload}>
            Reload
          </Btn>
          <Btn
            variant="primary"
            icon="plus"
            onClick={() => openDialog({ kind: 'new-plan', day: range.startOn, row: null })}
          >
            New Plan
          </Btn>
        </>
      }
      tabs={props.customerId && <CrewNav customerId={props.customerId} />}
      toolbar={<ListFilters screen={screen}>{customerIds.length > 0 && <PlanFinder />}</ListFilters>}
    >
      {customerIds.length === 0 ? (
        <>
          <EmptyState
            icon="customer"
            title="Whose crews?"
            description="Choose one or several customers, and their plans and crews show here."
            className="pb-5"
          />
          <div className="mx-auto w-72 pb-12">
            <FilterControl screen={screen} name="customers" place="form" />
          </div>
        </>
      ) : (
        <>
          <BoardTools />
          <FailedPart
            from={{
              errors: failed.flatMap(({ errors }) => errors),
              retry: () => failed.forEach(({ retry }) => retry()),
            }}
          />
          {selection.isSelecting && <SelectionBar />}
          <BoardGrid />
          {isShowingForecast && <BoardForecast />}
        </>
      )}
    </PageLayout>
  );
});
