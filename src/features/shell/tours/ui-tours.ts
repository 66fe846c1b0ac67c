import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { UiTour } from '@records/tours/ui-tour';

/** The state that the tour's player shares with its targets on the page. */
export class UiTours extends Service {
  /** Counted from 0, among the steps that the page can show. */
  @tracked accessor currentStep = 0;
  @tracked accessor isShowingTour = false;

  private readonly store = this.use(Store);
  private hasLoaded = false;

  get tours(): readonly UiTour[] {
    return this.store.peekAll('ui-tour');
  }

  /** The tour of the screen that is showing, as far as the tours have been loaded. */
  get currentUiTour(): UiTour | undefined {
    return this.tourOf(this.use(Router).current?.name);
  }

  *findUiTour(routeName: Maybe<string>): Flow<UiTour | undefined> {
    if (!this.hasLoaded) yield* this.use(QueryAll).perform('ui-tour');
    this.hasLoaded = true;

    return this.tourOf(routeName);
  }

  *fetchSteps(tour: UiTour): Flow<UiTour> {
    return yield* this.store.find('ui-tour', tour.id, { reload: true, include: 'ui-tour-steps' });
  }

  private tourOf(routeName: Maybe<string>): UiTour | undefined {
    return this.tours.find(
      ({ isNew, abbreviation }) => !isNew && abbreviation && routeName?.includes(abbreviation),
    );
  }
}
