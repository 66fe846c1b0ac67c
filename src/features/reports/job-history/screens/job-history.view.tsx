import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { PlannerScoresChart, plannerColors } from '@features/monitoring/planner-scores/planner-scores-chart';
import { productionOf } from '@features/reports/daily-performance/production';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { mean } from '@lib/numbers/statistics';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { useSummary } from '@records/summaries/load-summary';
import type { SummaryRow } from '@records/summaries/summary-table';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { BalanceGrid } from '../balance-grid';
import { planningInputs, productions } from '../past-plans';
import { PlanningInputChart } from '../planning-input-chart';
import { PossibleEstimated } from '../possible-estimated';
import { JobHistoryRoute } from './job-history.route';

const WHOLE = { precision: 0 };

export const JobHistoryView = routeView(JobHistoryRoute, ({ screen }) => {
  const summary = useSummary('job-production-plan-summary', {
    ...screen.period,
    groupBy: ['plan', 'date', 'job_name', 'job_number', 'planner', 'customer', 'broker'],
    filters: { status: APPROVED_STATUSES.text, ...screen.filter, ...screen.scope },
  });

  return (
    <ReportPage
      title="Job History"
      subtitle="How past plans went, against what was planned"
      icon="history"
      width="full"
      toolbar={<ListFilters screen={screen} />}
      from={summary}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No past plans', description: 'Choose other dates, or clear a filter.' }}
    >
      {({ rows }) => <Report key={rows.map((row) => row.plan).join(',')} rows={rows} />}
    </ReportPage>
  );
});

const Report = observer(function Report({ rows }: { rows: readonly SummaryRow[] }) {
  const queryAll = useService(QueryAll);
  const planIds = rows.map((row) => String(row.plan));
  const rowsByPlan = new Map(rows.map((row) => [String(row.plan), row]));

  const incidents = useComputedTask(planIds, function* (ids) {
    const filter = { job_production_plan: ids.join(',') };
    const found = yield* queryAll.perform('production-incident', { filter });

    return groupToMap(withoutAbandoned(found), ({ jobProductionPlanId }) => jobProductionPlanId ?? '');
  });

  const all = productionOf(rows);
  // Plans that are counted in loads have no tons to reach.
  const planned = (value: number | null) => !!value && `${formatNumber(value, WHOLE)} planned`;
  const { inputs, scored, colorOf } = useMemo(() => pointsOf(rows), [rows]);
  const cycle = (key: 'plannedCycleTime' | 'actualCycleTime') =>
    formatNumber(mean(inputs.map((plan) => plan[key])), WHOLE);

  return (
    <>
      <Figures>
        <CardCell label="Plans">{rows.length}</CardCell>
        <CardCell label="Tons" hint={planned(all.goalTons)}>
          {formatNumber(all.tons, WHOLE)}
        </CardCell>
        <CardCell label="Tons per Hour" hint={planned(all.goalTonsPerHour)}>
          {formatNumber(all.tonsPerHour, WHOLE)}
        </CardCell>
        <CardCell label="Cycle Minutes" hint={inputs.length > 0 && `${cycle('plannedCycleTime')} planned`}>
          {cycle('actualCycleTime')}
        </CardCell>
      </Figures>

      <div className="grid grid-cols-1 gap-4 xl:grid-cols-2">
        <Card title="Cycle Times and Rates">
          <CardBody>
            {inputs.length > 0 ? (
              <PlanningInputChart plans={inputs} colorOf={colorOf} rowOf={(id) => rowsByPlan.get(id)} />
            ) : (
              <NoPoints />
            )}
          </CardBody>
        </Card>
        <Card title="Tons and Hours">
          <CardBody>
            {scored.length > 0 ? <PlannerScoresChart plans={scored} colorOf={colorOf} /> : <NoPoints />}
          </CardBody>
        </Card>
      </div>

      <PossibleEstimated
        rows={rows}
        incidentCountOf={(planId) => incidents.value && (incidents.value.get(planId)?.length ?? 0)}
      />

      <BalanceGrid planIds={planIds} />
    </>
  );
});

function pointsOf(rows: readonly SummaryRow[]) {
  const [inputs, scored] = [planningInputs(rows), productions(rows)];

  return {
    inputs,
    scored,
    colorOf: plannerColors(uniq([...inputs, ...scored].map(({ planner }) => planner))),
  };
}

function NoPoints() {
  return <EmptyState isCompact title="No plan has all the figures yet" />;
}
