import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatNumber } from '@lib/numbers/format-number';
import { figureIn, type SummaryRow } from '@records/summaries/summary-table';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell } from '@ui/cards/card-cells';
import { BarChart } from '@ui/charts/bar-chart';
import { DateStepper } from '@ui/dates/date-stepper';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { jobOf, PlansTable } from '../plans-table';
import { productionOf, shortfallTone } from '../production';
import { DailyPerformanceRoute } from './daily-performance.route';

const WHOLE = { precision: 0 };

export const DailyPerformanceView = routeView(DailyPerformanceRoute, ({ screen, modelTask }) => {
  useRefreshWhileShown(modelTask);

  return (
    <ReportPage
      title="Daily Performance"
      subtitle="What each plan hauled against its goal, the furthest behind first"
      icon="target"
      width="full"
      actions={
        <Btn icon="refresh" aria-label="Refresh" isPending={modelTask.isRunning} onClick={modelTask.reload} />
      }
      toolbar={<DateStepper value={modelTask.value?.day ?? screen.day} onChange={screen.showDay} />}
      from={modelTask}
      isEmpty={({ table }) => table.rows.length === 0}
      empty={{ title: 'No plans on this day', description: 'Approved and complete plans are measured here.' }}
    >
      {({ table }) => (
        <>
          <DayFigures rows={table.rows} />
          {table.rows.length > 1 && <TonsChart rows={table.rows} />}
          <PlansTable table={table} />
        </>
      )}
    </ReportPage>
  );
});

function DayFigures({ rows }: { rows: readonly SummaryRow[] }) {
  const day = productionOf(rows);
  const shortCount = rows.filter((row) => shortfallTone(productionOf([row]).goalShare)).length;
  const planned = (value: number | null) => !!value && `${formatNumber(value, WHOLE)} planned`;

  return (
    <Figures>
      <CardCell label="Tons" hint={planned(day.goalTons)}>
        {formatNumber(day.tons, WHOLE)}
      </CardCell>
      <CardCell label="Progress" tone={shortfallTone(day.goalShare)}>
        {formatNumber(day.goalShare, { format: '0%' })}
      </CardCell>
      <CardCell label="Tons per Hour" hint={planned(day.goalTonsPerHour)}>
        {formatNumber(day.tonsPerHour, WHOLE)}
      </CardCell>
      <CardCell label="Plans" hint={shortCount > 0 && `${shortCount} short of the goal`}>
        {rows.length}
      </CardCell>
    </Figures>
  );
}

function TonsChart({ rows }: { rows: readonly SummaryRow[] }) {
  return (
    <Card title="Tons Against the Goal">
      <CardBody>
        <BarChart
          items={sortByDescending(rows, (row) => figureIn(row, 'goal_tons_sum'))}
          nameOf={jobOf}
          xLabel="Job"
          yLabel="tons"
          format={WHOLE}
          series={[
            { label: 'Tons', color: 'blue', value: (row) => figureIn(row, 'tons_sum') },
            { label: 'Goal', color: 'grey-light', value: (row) => figureIn(row, 'goal_tons_sum') },
          ]}
        />
      </CardBody>
    </Card>
  );
}
