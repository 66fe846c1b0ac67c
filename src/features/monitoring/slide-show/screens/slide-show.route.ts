import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { startPoll } from '@data/polling/poll';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { fullWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const REFRESH_MS = 60_000;

export class SlideShowScreen extends Screen<SlideShowRoute> {
  @queryParam({ type: 'string', refreshModel: true, replace: true }) accessor startOn: string | null = null;
  @queryParam({ type: 'string', replace: true }) accessor planId: string | null = null;
  @queryParam({ type: 'string', replace: true }) accessor hiddenPlanIds: string | null = null;
  @queryParam({ type: 'number', replace: true }) accessor minTons: number | null = null;
  @queryParam({ type: 'string', replace: true }) accessor size: string | null = null;
  @queryParam({ type: 'string', replace: true }) accessor selectedProjectManager: string | null = null;
  @queryParam({ type: 'number', replace: true }) accessor slideShowTimeoutSecs: number | null = null;
  @queryParam({ replace: true }) accessor isSlideShowMode = false;
  @queryParam({ replace: true }) accessor isShowingIncidents = true;
  @queryParam({ replace: true }) accessor materialTypes = '';

  get day(): string {
    return this.use(NavHierarchy).dayOrToday(this.startOn);
  }

  readonly showDay = (day: string): void => {
    this.startOn = this.use(NavHierarchy).unlessToday(day, this.startOn);
  };
}

export class SlideShowRoute extends Route {
  override screen = this.screenState(SlideShowScreen);
  override behaviours = [fullWidth()];

  override modelTask = modelTask(this, function* () {
    const { day } = this.screen;

    const plans = yield* this.use(QueryAll).perform(SUMMARY_PLAN, {
      ...SUMMARY_QUERY,
      filter: { ...this.owner, 'start-on': day, status: APPROVED_STATUSES.text },
    });

    // The board shows this day. So if it stays on over midnight, the day changes together with the plans.
    return { day, plans };
  });

  override activate(): void {
    // `isGated: false` lets this poll go on although nobody touches the board, because it may hang on a wall.
    startPoll(this, { every: REFRESH_MS, isGated: false }, function* () {
      this.modelTask.reload();
    });
  }

  get owner(): Record<string, string | undefined> {
    const { customer_id: customer, branch_id: broker } = this.params;

    return customer ? { customer } : { broker };
  }
}
