import type { Behaviour } from '@core/router/behaviour';
import type { Flow } from '@core/tasks/run';
import { requireEditable } from '@data/loading/record-behaviours';
import { AgreementRoute } from '../screens/agreement.route';

/** Lets only users who may edit the agreement's rates open the route. */
export function requireRateEditor(): Behaviour {
  return requireEditable(AgreementRoute, function* (agreement): Flow<boolean> {
    yield* agreement.isEditableTask.wait();

    return agreement.canEditRates;
  });
}
