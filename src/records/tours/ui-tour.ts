import { hasMany, list, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { sortBy } from '@lib/lists/sort-by';
import { isPresent, type Maybe } from '@lib/values/presence';

type TourStep = RecordOf<'ui-tour-step'>;

/** A tour that explains a screen step by step. */
export class UiTour extends record('ui-tour', {
  name: string,
  description: string,
  /** The tour is for screens with this text in their route name. */
  abbreviation: string,
  /** The elements on the current screen that steps can explain. */
  uiTourComponents: list<string>({ clientOnly: true }),
  uiTourSteps: hasMany('ui-tour-step', { inverse: 'uiTour' }),
  userUiTours: hasMany('user-ui-tour', { inverse: 'uiTour' }),
}) {
  get sortedSteps(): TourStep[] {
    return sortBy(this.uiTourSteps, 'sequence');
  }

  /** The steps whose element is on the current screen. Until the first element has registered, these are all steps. */
  get sortedUiTourComponentSteps(): TourStep[] {
    const { sortedSteps, uiTourComponents: targets } = this;
    return targets.length > 0
      ? sortedSteps.filter((step) => targets.includes(step.abbreviation ?? ''))
      : sortedSteps;
  }

  setCurrentPageUiTourComponents(abbreviation: Maybe<string>): void {
    if (isPresent(abbreviation) && !this.uiTourComponents.includes(abbreviation)) {
      this.uiTourComponents = [...this.uiTourComponents, abbreviation];
    }
  }
}
