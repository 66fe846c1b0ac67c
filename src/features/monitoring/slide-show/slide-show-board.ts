import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { Container } from '@session/layout/container';
import type { SlideShowScreen } from './screens/slide-show.route';

export const TIMEOUTS = [10, 20, 30, 60, 120];
const USUAL_TIMEOUT = 20;

interface Props {
  screen: SlideShowScreen;
  plans: readonly SummaryPlan[];
}

/** The plans of the day that pass the filters in the address, and the number of the current slide. */
export class SlideShowBoard extends ViewState<Props> {
  @tracked accessor currentSlide = 0;

  override setUp(): void {
    this.watch(
      () => [this.props.screen.isSlideShowMode, this.timeoutSecs],
      ([isOn]) => {
        const container = this.use(Container);
        if (isOn) container.goFullScreen();
        else container.resetFullScreen();

        this.slideShowTimerTask.cancelAll();
        if (isOn) this.slideShowTimerTask.start();
      },
    );
    this.onDestroy(() => this.use(Container).resetFullScreen());
  }

  get timeoutSecs(): number {
    const secs = this.props.screen.slideShowTimeoutSecs ?? 0;
    return secs > 0 ? secs : USUAL_TIMEOUT;
  }

  get hiddenIds(): string[] {
    return splitCommaList(this.props.screen.hiddenPlanIds ?? '');
  }

  @cached get plans(): SummaryPlan[] {
    const { plans, screen } = this.props;
    const materialIds = splitCommaList(screen.materialTypes);

    const shown = plans.filter(
      (plan) =>
        !plan.isOnlyForEquipmentMovement &&
        !this.hiddenIds.includes(plan.id) &&
        plan.quantityViaMaterialTypes >= (screen.minTons ?? 0) &&
        (!screen.selectedProjectManager || plan.projectManagerId === screen.selectedProjectManager) &&
        (materialIds.length === 0 || plan.materialTypes.some(({ id }) => materialIds.includes(id))),
    );

    return sortBy(shown, ({ startAt }) => Number(startAt));
  }

  get slide(): SummaryPlan | undefined {
    const { screen } = this.props;
    const picked = !screen.isSlideShowMode && this.plans.find(({ id }) => id === screen.planId);

    return picked || this.plans[this.currentSlide % (this.plans.length || 1)];
  }

  readonly hide = (plan: SummaryPlan): void => {
    this.props.screen.hiddenPlanIds = uniq([...this.hiddenIds, plan.id]).join(',');
  };

  readonly clearHidden = (): void => {
    this.props.screen.hiddenPlanIds = null;
  };

  readonly exitSlideShow = (): void => {
    this.props.screen.planId = this.slide?.id ?? null;
    this.props.screen.isSlideShowMode = false;
  };

  private readonly slideShowTimerTask = task(this, { policy: 'restartable' }, function* (): Flow {
    for (;;) {
      yield* sleep(this.timeoutSecs * 1000);
      this.currentSlide = (this.currentSlide + 1) % (this.plans.length || 1);
    }
  });
}
