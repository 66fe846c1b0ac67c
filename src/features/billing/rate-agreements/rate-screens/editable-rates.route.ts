import { Route } from '@core/router/route';
import { requireRateEditor } from '../rates/require-rate-editor';

/** Encloses the forms for an agreement's rates. */
export class EditableRatesRoute extends Route {
  override behaviours = [requireRateEditor()];
}
