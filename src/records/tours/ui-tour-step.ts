import { belongsTo, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class UiTourStep extends record('ui-tour-step', {
  name: string,
  content: string,
  /** The element that the step explains. If the text contains "click:", the tour clicks the element. */
  abbreviation: string,
  sequence: number,
  uiTour: belongsTo('ui-tour'),
}) {}
