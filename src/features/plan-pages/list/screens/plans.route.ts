import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { Clock } from '@platform/clock/clock';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { PlanSelections } from '../filters/plan-selections';
import { PlanList, type PlanListDay } from '../plan-list';
import { PlanListScreen } from './plan-list-screen';

/** Lets a burst of changes on the page settle before the server is asked. */
const SETTLE_MS = 150;

export class PlansRoute extends Route {
  override screen = this.screenState(PlanListScreen);

  readonly list = new PlanList(this, this.screen, new PlanSelections(this.screen));

  /** Rows are drawn as the user scrolls to them. The count outlasts a visit, so that Back finds its place. */
  @tracked accessor screensDrawn = 1;

  private lastAddress = '';
  private organizationWithDefaults = '';

  override modelTask = modelTask(this, function* (): Flow<PlanListDay[]> {
    this.resetRowsOnChange();
    this.screen.askedAt = this.use(Clock).now();
    if (this.isRouteActive) yield* sleep(SETTLE_MS);

    // A customer judges who may see its plans. A branch's are asked for together with the branch.
    if (this.params.customer_id) yield* this.enclosing(CustomerRoute).modelTask.wait();

    yield* this.selectDefaultsOnce();
    const options = this.filterOptionsTask.perform();
    yield* this.list.loadPlans();
    // Defaults that cannot be had would hold up every other day, too.
    this.organizationWithDefaults = this.screen.scope.organizationId;
    // The options drop selections that they do not offer. A day that seemed empty may then have plans.
    if (Object.keys(this.list.filters.selections.serverFilter).length > 0) yield* options;

    return this.list.plansByDate;
  });

  private readonly filterOptionsTask = task(this, { policy: 'restartable' }, () =>
    this.list.loadFilterOptions(),
  );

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
    // In the morning the plans of the new day are still to come.
    else this.modelTask.start();
  };

  private resetRowsOnChange(): void {
    const address = JSON.stringify([this.params, this.screen.query]);
    if (address !== this.lastAddress) this.screensDrawn = 1;
    this.lastAddress = address;
  }

  /** Once only, or a default could never be cleared. */
  private *selectDefaultsOnce(): Flow {
    const { organizationId } = this.screen.scope;
    if (organizationId === this.organizationWithDefaults) return;

    if (yield* this.list.filters.selectDefaults(this.param('branch_id')))
      this.organizationWithDefaults = organizationId;
  }
}
