import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { UnitOptions } from '@records/option-lists/unit-options';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class HeldHoursScreen extends reportScreen(THIS_YEAR) {}

export class HeldHoursRoute extends Route {
  override screen = this.screenState(HeldHoursScreen);

  /** Loads the billable unit for held hours. */
  override modelTask = modelTask(this, function* () {
    const units = yield* this.use(UnitOptions).billableUnits.load();

    return units.find((unit) => unit.isTransportationHeldHour);
  });
}
