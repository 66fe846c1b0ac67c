import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { trySave } from '@data/persistence/try-save';
import { type Changes, IncrementalLoad } from '@data/polling/incremental-load';
import { poll } from '@data/polling/poll';
import { Server } from '@data/server/server';
import { Store } from '@data/store/store';
import { detectedIncidentValues } from '@features/incidents/of-plans/detected-incident-values';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { DetectedIncident } from '@records/incidents/production-incident-detector';
import { FinancialRights } from '@session/rights/financial-rights';
import { RowSelection } from '@ui/selection/row-selection';
import type { MarkedRange } from './chart/marked-range';
import { loadChanges, loadPlan } from './plan-loads';
import type { MonitoredIncident } from './records/monitored-incidents';
import type { MonitoredPlan } from './records/monitored-plan';
import type { MonitoredShift } from './records/monitored-shift';
import type { CountedTicket } from './records/monitored-ticket';

const POLL_MS = 60_000;
const RESUME_AFTER_MS = 10 * 60_000;
const NOTICE_MS = 15_000;
const MOST_CALCULATOR_FAILURES = 3;

type Calculator = RecordOf<'job-production-plan-supply-demand-balance-calculator'>;
type Supply = 'planned' | 'actual';

export interface MonitorProps {
  monitor: PlanMonitor;
  plan: MonitoredPlan;
}

interface MonitorOptions {
  planId: string;
  /** The milliseconds between two loads. By default, a minute. */
  pollingInterval?: number;
}

/**
 * Loads one plan, and loads its changes while it is live. It also knows what the user has selected. Make a new one for another
 * plan.
 */
export class PlanMonitor extends ViewState<MonitorOptions> implements Loadable<MonitoredPlan | null> {
  @tracked accessor detectedIncidents: readonly DetectedIncident[] = [];
  @tracked accessor calculators: Partial<Record<Supply, Calculator>> = {};

  @tracked accessor selectedShift: MonitoredShift | null = null;
  @tracked accessor selectedTransaction: CountedTicket | null = null;
  @tracked accessor selectedIncident: MonitoredIncident | null = null;
  readonly checkedTransactions = new RowSelection<CountedTicket>();

  private readonly load: ComputedTask<MonitoredPlan | null> = computedTask(
    this,
    () => null,
    () => this.loadPlan(),
  );

  /** The plan as an earlier monitor has loaded it, such as this slide's last one. It shows until the first load has ended. */
  private readonly earlierPlan = this.use(Store).peek(
    'job-production-plan-monitoring.job-production-plan',
    this.props.planId,
  );

  readonly #incremental = new IncrementalLoad(this);
  #calculatorFailures = { planned: 0, actual: 0 };

  override setUp(): void {
    this.startTask.start();
    // Each slide of a slide show makes new calculators. If they stayed, a screen on a wall would run out of memory.
    this.onDestroy(() => {
      for (const calculator of Object.values(this.calculators)) calculator.unloadRecord();
    });
  }

  get value(): MonitoredPlan | null | undefined {
    const { value } = this.load;

    return value === undefined ? this.earlierPlan : value;
  }

  get isLoading(): boolean {
    return this.load.isLoading;
  }

  get errors(): readonly ErrorObject[] {
    return this.load.errors;
  }

  get isPolling(): boolean {
    return this.pollTask.isRunning;
  }

  /** The time that the map shows. Undefined means now. */
  get asOf(): Date | undefined {
    return this.selectedTransaction?.transactionAt ?? this.selectedIncident?.startAt ?? undefined;
  }

  readonly retry = (): void => {
    if (!this.value) return this.startTask.start();

    this.refreshTask.start(true);
    this.resumeUnlessPaused();
  };

  readonly toggleIsPolling = (): void =>
    this.isPolling ? this.pollTask.cancelAll() : this.pollTask.start(true);

  selectShift(shift: MonitoredShift): void {
    this.selectedShift = shift === this.selectedShift ? null : shift;
    if (this.selectedShift) this.selectedTransaction = null;
  }

  selectTransaction(ticket: CountedTicket): void {
    this.selectedTransaction = ticket === this.selectedTransaction ? null : ticket;
    if (this.selectedTransaction) this.selectedShift = null;
  }

  selectIncident(incident: MonitoredIncident): void {
    this.selectedIncident = incident === this.selectedIncident ? null : incident;
    this.selectedShift = this.selectedIncident?.tenderJobScheduleShift ?? null;
  }

  /** Loads the changes of the plan. With `force`, it loads the whole plan again. */
  readonly refreshTask = task(this, { policy: 'restartable' }, function* (force: boolean): Flow {
    if (force) {
      this.#incremental.forget();
      // After too many failures, the monitor no longer loads a calculator. If the user refreshes the page, it tries once more.
      const mostBefore = MOST_CALCULATOR_FAILURES - 1;
      const { planned, actual } = this.#calculatorFailures;
      this.#calculatorFailures = {
        planned: Math.min(planned, mostBefore),
        actual: Math.min(actual, mostBefore),
      };
    }
    yield* settled(this.loadAgain());
  });

  /** Saves the selected range as an incident. Returns whether that succeeded. */
  readonly createProductionIncidentTask = task(
    this,
    { policy: 'drop' },
    function* (range: MarkedRange): Flow<boolean> {
      const { startAt, endAt, detected } = range;
      const { planId } = this.props;
      const incident = this.use(Store).create('production-incident', { jobProductionPlanId: planId });
      const minutes = wholeMinutesBetween(startAt, endAt);
      const ofDetected = detected && detectedIncidentValues(detected);

      const isSaved = yield* trySave(incident, {
        startAt,
        endAt: range.isOpenEnded ? null : endAt,
        netImpactMinutes: ofDetected?.netImpactMinutes || minutes,
        description: ofDetected?.description ?? 'Created via plan monitoring chart.',
      });
      if (!isSaved) return false;

      this.refreshTask.start(false);
      this.use(FlashMessages).success(`Incident #${incident.id} was added to the plan successfully.`, {
        timeout: NOTICE_MS,
        linkLabel: 'View Incident',
        route: 'browse.branches.show.customers.show.job-production-plans.show.incidents.show',
        params: { ...this.value?.routeParams, incident_id: incident.id },
      });

      return true;
    },
  );

  private readonly startTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* settled(this.load.wait());
    this.pollTask.start(false);
    // The monitor may hang on a wall, where nobody presses "Try again". So it starts polling again by itself.
    for (;;) {
      yield* sleep(RESUME_AFTER_MS);
      this.resumeUnlessPaused();
    }
  });

  // `isGated: false` lets this poll go on although nobody touches the screen, because it may hang on a wall.
  private readonly pollTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (isStartedByUser: boolean): Flow {
      // If the first load failed, nobody knows yet whether the plan is live. So the poll goes on.
      const until = () => !isStartedByUser && this.value !== undefined && !this.value?.mayBeLive;

      const every = this.props.pollingInterval || POLL_MS;

      yield* poll(this, { every, isGated: false, startsAtOnce: isStartedByUser, until }, () =>
        this.loadAgain(),
      );
    },
  );

  private readonly detectTask = task(this, { policy: 'drop' }, function* (): Flow {
    const detector = this.use(Store).create('production-incident-detector', {
      jobProductionPlanId: this.props.planId,
    });

    if (yield* trySave(detector)) this.detectedIncidents = detector.incidents;
    detector.unloadRecord();
  });

  private readonly calculateTask = task(this, function* (supply: Supply): Flow {
    if (this.#calculatorFailures[supply] >= MOST_CALCULATOR_FAILURES) return;

    const calculator = this.use(Store).create('job-production-plan-supply-demand-balance-calculator', {
      jobProductionPlanId: this.props.planId,
      useObservedSupplyParameters: supply === 'actual',
    });
    const isSaved = yield* trySave(calculator);

    this.#calculatorFailures[supply] = isSaved ? 0 : this.#calculatorFailures[supply] + 1;
    if (!isSaved) return calculator.unloadRecord();

    const earlier = this.calculators[supply];
    this.calculators = { ...this.calculators, [supply]: calculator };
    if (earlier !== calculator) earlier?.unloadRecord();
  });

  /** Starts the poll again if refusals have ended it. After a pause by the user, it stays off. */
  private resumeUnlessPaused(): void {
    const { last } = this.pollTask;
    if (last?.isSuccessful) this.pollTask.start(...last.args);
  }

  private loadAgain(): Run<unknown> {
    this.load.retry();
    return this.load.wait();
  }

  private *loadPlan(): Flow<MonitoredPlan | null> {
    const plan = yield* this.#incremental.load(this.props.planId, (changes) => this.fetchPlan(changes));
    if (!plan) return null;

    plan.lastRefreshedAt = this.use(Server).now();
    this.detectTask.start();
    if (this.use(FinancialRights).canUserViewCustomerFinancials) {
      this.calculateTask.start('planned');
      this.calculateTask.start('actual');
    }
    return plan;
  }

  private *fetchPlan(changes: Changes): Flow<MonitoredPlan | null> {
    const plan = this.value;
    if (!plan || !changes['updated-at-min']) return yield* loadPlan(this.use(Store), this.props.planId);

    yield* loadChanges(plan, changes);
    return plan;
  }
}
