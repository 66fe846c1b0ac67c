import { belongsTo, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class UiTourStep extends record('ui-tour-step', {
  name: string,
  content: string,
  /** The step's target on the screen. One that contains "click:" is clicked when the step is reached. */
  abbreviation: string,
  sequence: number,
  uiTour: belongsTo('ui-tour'),
}) {}
