import { Route } from '@core/router/route';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class DriverSelectionScreen extends reportScreen(
  { ...THIS_YEAR, as: ['startDate', 'endDate'] },
  { selectedDriverId: { as: 'selectedDriverId', isIgnored: true, isLocal: true } },
) {
  /** Selects a driver. A second click on the same driver clears the selection. */
  setSelectedDriverId(id: string): void {
    this.changeParam('selectedDriverId', id === this.selectedDriverId ? null : id);
  }
}

export class DriverSelectionRoute extends Route {
  override screen = this.screenState(DriverSelectionScreen);
}
