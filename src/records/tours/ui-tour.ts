import { hasMany, list, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { sortBy } from '@lib/lists/sort-by';
import { isPresent, type Maybe } from '@lib/values/presence';

type TourStep = RecordOf<'ui-tour-step'>;

/** A guided walk through a screen. */
export class UiTour extends record('ui-tour', {
  name: string,
  description: string,
  /** The tour belongs to the screens whose route name contains this. */
  abbreviation: string,
  /** The abbreviations of the step targets on the current screen. */
  uiTourComponents: list<string>({ clientOnly: true }),
  uiTourSteps: hasMany('ui-tour-step', { inverse: 'uiTour' }),
  userUiTours: hasMany('user-ui-tour', { inverse: 'uiTour' }),
}) {
  get sortedSteps(): TourStep[] {
    return sortBy(this.uiTourSteps, 'sequence');
  }

  /** The steps that the current screen can show; all of them until a target has registered. */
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
