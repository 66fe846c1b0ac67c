import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { type Flow, isPolling } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { PlanSelections } from '../filters/plan-selections';
import { PlanList, type PlanListDay } from '../plan-list';
import { PlanListScreen } from './plan-list-screen';

/** Waits this long before a load, because the user may change several filters in a row. */
const SETTLE_MS = 150;

export class PlansRoute extends Route {
  override screen = this.screenState(PlanListScreen);

  readonly list = new PlanList(this, this.screen, new PlanSelections(this.screen));

  /** How many screens of rows are drawn. This stays when the user leaves, so that Back leads to the same place. */
  @tracked accessor screensDrawn = 1;

  private lastAddress = '';
  private organizationWithDefaults = '';
  /** The days for which selections were cleared, because they have no such plans. For other days, the defaults are due again. */
  private daysWithoutDefaults = '';

  override modelTask = modelTask(this, function* (): Flow<PlanListDay[]> {
    this.resetRowsOnChange();
    // A poll keeps the day, because the user may still be working on the night's plans.
    if (!isPolling()) this.screen.askedAt = this.use(Clock).now();
    if (this.isRouteActive) yield* sleep(SETTLE_MS);

    // Who may see a customer's plans depends on the customer, so this waits for it. A branch's plans load together with the
    // branch.
    if (this.params.customer_id) yield* this.enclosing(CustomerRoute).modelTask.wait();

    yield* this.selectDefaultsOnce();
    const options = this.filterOptionsTask.perform();
    yield* this.list.loadPlans();
    // This is set even if the defaults could not be loaded. Otherwise, each further load would wait for them again.
    this.organizationWithDefaults = this.screen.scope.organizationId;
    // When the options arrive, selections that they lack are cleared. A day that seemed empty may then have plans.
    if (Object.keys(this.list.filters.selections.serverFilter).length > 0) yield* options;

    return this.list.plansByDate;
  });

  private readonly filterOptionsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    if (yield* this.list.loadFilterOptions()) this.daysWithoutDefaults = this.days;
  });

  /** True until all plans have been loaded. The list shows the first ones before that, and also if the others fail. */
  get isIncomplete(): boolean {
    return this.modelTask.value === undefined && !this.list.hasWholeDays;
  }

  override activate(): void {
    this.list.forgetFilterOptions();
  }

  readonly showMoreRows = (): void => {
    this.screensDrawn += 1;
  };

  readonly reload = (): void => {
    const { startOn } = this.screen.scope;
    this.screen.askedAt = this.use(Clock).now();

    this.list.forgetFilterOptions();
    if (this.screen.scope.startOn === startOn) this.modelTask.reload();
    // A new day has begun since the last load, so none of its plans are loaded yet.
    else this.modelTask.start();
  };

  private get days(): string {
    const { startOn, endOn } = this.screen.scope;

    return joinPresent([startOn, endOn]);
  }

  private resetRowsOnChange(): void {
    const address = JSON.stringify([this.params, this.screen.query]);
    if (address !== this.lastAddress) this.screensDrawn = 1;
    this.lastAddress = address;
  }

  /** Sets the default filters once for each organization. Otherwise, the user could never clear them. */
  private *selectDefaultsOnce(): Flow {
    const { organizationId } = this.screen.scope;
    const areDueAgain = this.daysWithoutDefaults && this.daysWithoutDefaults !== this.days;
    if (organizationId === this.organizationWithDefaults && !areDueAgain) return;

    if (yield* this.list.filters.selectDefaults(this.param('branch_id'))) {
      this.organizationWithDefaults = organizationId;
      this.daysWithoutDefaults = '';
    }
  }
}
