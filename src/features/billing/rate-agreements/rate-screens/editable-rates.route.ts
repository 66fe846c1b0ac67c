import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { requireEditable } from '@data/loading/record-behaviours';
import { AgreementRoute } from '../screens/agreement.route';

/** Around the forms of an agreement's rates. */
export class EditableRatesRoute extends Route {
  override behaviours = [
    requireEditable(AgreementRoute, function* (agreement): Flow<boolean> {
      yield* agreement.isEditableTask.wait();

      return agreement.canEditRates;
    }),
  ];
}
