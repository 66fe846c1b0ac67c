import { Route } from '@core/router/route';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class MovementExportScreen extends reportScreen({ ...PAST_WEEK, isLoneStartOneDay: true }) {}

export class MovementExportRoute extends Route {
  override screen = this.screenState(MovementExportScreen);
}
