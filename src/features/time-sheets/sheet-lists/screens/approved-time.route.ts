import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { DAY_FILTERS, DRIVER_FILTER } from '../driver-days/driver-day-filters';
import { loadDriverDays } from '../driver-days/driver-days';
import { driverSummaries } from '../driver-days/driver-summaries';

class ApprovedTimeScreen extends filteredScreen(
  namedAsWritten({
    ...DAY_FILTERS,
    driverId: DRIVER_FILTER,
    trailerClassificationId: recordFilters.trailerClassification({ label: 'Trailer classification' }),
  }),
) {}

export class ApprovedTimeRoute extends Route {
  override screen = this.screenState(ApprovedTimeScreen);

  override modelTask = modelTask(this, function* () {
    const { startOn, endOn, driverId: driver, trailerClassificationId: trailerClassification } = this.screen;

    return driverSummaries(
      yield* loadDriverDays(this, {
        trucker: this.param('trucker_id'),
        startOn,
        endOn,
        driver,
        trailerClassification,
      }),
    );
  });
}
