import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { productionOf, shortfallTone } from '@features/reports/daily-performance/production';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { formatNumber } from '@lib/numbers/format-number';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CardCell } from '@ui/cards/card-cells';
import { DateStepper } from '@ui/dates/date-stepper';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { PlanProgressContext } from '../name-choice';
import { PlanProgress } from '../plan-progress';
import { ProgressTable } from '../progress-table';
import { PlanProgressRoute } from './plan-progress.route';

const WHOLE = { precision: 0 };

export const PlanProgressView = routeView(PlanProgressRoute, ({ screen }) => {
  const nav = useService(NavHierarchy);
  const board = useViewState(PlanProgress, {
    screen,
    organization: monitoredFilter(screen.params),
    branchId: nav.branchId,
  });
  useRefreshWhileShown(board.day);
  useRefreshWhileShown(board.starts);

  return (
    <ReportPage
      title="Performance"
      subtitle="How far each plan of the day has come, the furthest behind first"
      icon="gauge"
      width="full"
      toolbar={
        <>
          <DateStepper
            value={screen.day}
            onChange={(day) => (screen.date = nav.unlessToday(day, screen.date))}
          />
          <PlanProgressContext value={board}>
            <ListFilters screen={screen} shownCount={3} />
          </PlanProgressContext>
        </>
      }
      from={board.day}
      isEmpty={(rows) => rows.length === 0}
      empty={{ title: 'No plans on this day', description: 'Approved and complete plans show here.' }}
    >
      {() => {
        const day = productionOf(board.shown.map(({ row }) => row));

        return (
          <>
            <Figures>
              <CardCell label="Plans">{board.shown.length}</CardCell>
              <CardCell
                label="Tons"
                hint={day.goalTons > 0 && `of ${formatNumber(day.goalTons, WHOLE)} planned`}
              >
                {formatNumber(day.tons, WHOLE)}
              </CardCell>
              <CardCell label="Progress" tone={shortfallTone(day.goalShare)}>
                {formatNumber(day.goalShare, { format: '0%' })}
              </CardCell>
              <CardCell
                label="Production Hours"
                hint={day.goalHours > 0 && `of ${formatNumber(day.goalHours, { precision: 1 })} planned`}
              >
                {formatNumber(day.hours, { precision: 1 })}
              </CardCell>
            </Figures>
            <ProgressTable {...{ board, screen }} />
          </>
        );
      }}
    </ReportPage>
  );
});
