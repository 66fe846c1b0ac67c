import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { formatDay } from '@lib/dates/format-in-zone';
import { chunk } from '@lib/lists/chunk';
import { formatNumber } from '@lib/numbers/format-number';
import { supplyDemandBalances } from '@records/plans/balances/supply-demand-balances';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { ProgressBar } from '@ui/loading/progress-bar';
import { observer } from 'mobx-react-lite';

/** Loads only this many plans at a time, so that the first balances show soon. */
const PLANS_PER_LOAD = 50;

type Calculator = RecordOf<'job-production-plan-supply-demand-balance-calculator'>;

interface Balance {
  plan: RecordOf<'job-history.supply-demand-balance-grid.job-production-plan'>;
  calculator: Calculator;
}

/**
 * Loads the balances one after another, because the server has to calculate each. It stops at the first refusal, and keeps the
 * balances that are loaded.
 */
class Balances extends ViewState<{ planIds: readonly string[] }> {
  @tracked accessor balances: readonly Balance[] = [];

  readonly calculateTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    this.balances = [];

    for (const ids of chunk(this.props.planIds, PLANS_PER_LOAD)) {
      const plans = yield* this.use(QueryAll).byIds(
        'job-history.supply-demand-balance-grid.job-production-plan',
        ids,
        { include: 'customer,customer.broker' },
      );

      for (const plan of plans) {
        const calculator = yield* saveValues(
          this.use(Store).create('job-production-plan-supply-demand-balance-calculator'),
          { jobProductionPlanId: plan.id },
        );
        this.balances = [...this.balances, { plan, calculator }];
      }
    }
  });
}

export const BalanceGrid = observer(function BalanceGrid({ planIds }: { planIds: readonly string[] }) {
  const state = useViewState(Balances, { planIds });
  const { balances, calculateTask } = state;

  return (
    <Card
      title="Trucks Supplied and Needed"
      actions={
        calculateTask.isRunning ? (
          <Btn size="sm" icon="times" onClick={() => calculateTask.cancelAll()}>
            Stop
          </Btn>
        ) : (
          <Btn size="sm" onClick={() => calculateTask.start()}>
            Work Out
          </Btn>
        )
      }
    >
      <CardBody>
        <ServerErrors errors={calculateTask.serverErrors} />
        {calculateTask.isRunning && (
          <ProgressBar
            label="Plans worked out"
            value={balances.length}
            max={planIds.length}
            valueLabel={`${balances.length} of ${planIds.length}`}
          />
        )}
        {balances.length === 0 && !calculateTask.isRunning && (
          <p className="text-ink-muted">Sets each plan’s truck hours against those that its loads needed.</p>
        )}
        <ul className="mt-3 grid gap-2 empty:hidden sm:grid-cols-2 xl:grid-cols-4">
          {balances.map((balance) => (
            <BalanceTile key={balance.plan.id} {...balance} />
          ))}
        </ul>
      </CardBody>
    </Card>
  );
});

const hours = (minutes: number) => formatNumber(minutes / 60, { precision: 1 });

const BalanceTile = observer(function BalanceTile({ plan, calculator }: Balance) {
  const figures = supplyDemandBalances({
    balances: calculator.coercedActualBalances,
    plannedBalances: calculator.coercedPlannedBalances,
  });

  return (
    <li className="min-w-0 rounded-control border p-3 text-sm">
      <p className="truncate font-medium">{plan.jobName || 'Unnamed job'}</p>
      <p className="text-xs text-ink-muted">{formatDay(plan.startOn)}</p>
      <p className="mt-1 tabular-nums">
        {figures.supply > 0
          ? `${hours(figures.supply)} hours supplied, ${hours(figures.practicalDemand)} needed`
          : 'No trucks to compare'}
      </p>
    </li>
  );
});
