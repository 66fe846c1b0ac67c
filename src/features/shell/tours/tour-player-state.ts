import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { afterPage } from '@data/server/after-page';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';
import type { UiTour } from '@records/tours/ui-tour';
import type { UiTourStep } from '@records/tours/ui-tour-step';
import { SessionUser } from '@session/user/session-user';
import { UiTours } from './ui-tours';

/** Lets the page load before a tour is offered. */
const PAUSE_BEFORE_OFFER = 2000;

export class TourPlayerState extends ViewState {
  /** The tour of this screen, unless the user has finished or skipped it. */
  @tracked accessor currentUiTour: UiTour | undefined;

  readonly tours = this.use(UiTours);

  override setUp(): void {
    this.watch(() => this.use(Router).current?.name, this.find);
  }

  get steps(): readonly UiTourStep[] {
    return this.currentUiTour?.sortedUiTourComponentSteps ?? [];
  }

  get currentStepDetails(): UiTourStep | undefined {
    return this.steps[this.tours.currentStep];
  }

  get isOnLastStep(): boolean {
    return this.tours.currentStep >= this.steps.length - 1;
  }

  private readonly find = (routeName: string | undefined): void => {
    this.findTask.start(routeName);
  };

  /** Looks for a tour of this screen. If that fails, the user is not told. */
  private readonly findTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (routeName: string | undefined): Flow {
      // The same tour goes on if it leads through this screen too.
      const isSame = this.currentUiTour && this.tours.currentUiTour === this.currentUiTour;
      if (isSame) return;

      this.hide();
      this.currentUiTour = undefined;
      yield* afterPage(this, PAUSE_BEFORE_OFFER);

      const tour = yield* this.tours.findUiTour(routeName);
      if (!tour || (yield* this.hasOutcome(tour))) return;

      this.currentUiTour = yield* this.tours.fetchSteps(tour);
    },
  );

  readonly start = (): void => {
    this.tours.currentStep = 0;
    this.tours.isShowingTour = true;
  };

  readonly previousStep = (): void => {
    this.tours.currentStep = Math.max(this.tours.currentStep - 1, 0);
  };

  readonly nextStep = (): void => {
    if (this.isOnLastStep) this.endTask.start('completedAt');
    else this.tours.currentStep += 1;
  };

  readonly skip = (): void => {
    this.endTask.start('skippedAt');
  };

  /** Notes once for each user and tour that the tour has ended. */
  private readonly endTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (outcome: 'completedAt' | 'skippedAt'): Flow {
      const uiTour = this.currentUiTour;
      this.hide();
      this.currentUiTour = undefined;
      if (!uiTour || (yield* this.hasOutcome(uiTour))) return;

      const { user } = this.use(SessionUser);
      const record = this.use(Store).create('user-ui-tour', { user, uiTour });
      yield* saveValues(record, { [outcome]: this.use(Clock).now() });
    },
  );

  private hide(): void {
    this.tours.isShowingTour = false;
    this.tours.currentStep = 0;
  }

  private *hasOutcome(tour: UiTour): Flow<boolean> {
    const { userId } = this.use(SessionUser);
    if (!userId) return true;

    const user = yield* this.use(Store).find('user', userId, {
      reload: true,
      include: 'user-ui-tours.ui-tour',
    });
    return user.userUiTours.some(({ uiTourId }) => uiTourId === tour.id);
  }
}
