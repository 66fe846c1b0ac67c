import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { BRANCH } from '@session/navigation/perspectives';
import { CheckInsScreen } from '../check-ins-screen';
import { defaultDateRange } from '../named-date-range-screen';

export class AdminCheckInsRoute extends Route {
  override screen = this.screenState(CheckInsScreen);
  override behaviours = [defaultDateRange()];

  override modelTask = modelTask(this, () => this.screen.compareBy('broker'));

  readonly goToBranchReportCard = (branchId: string): void => {
    const { startOn, endOn, selectedNamedDateRange } = this.screen;

    this.transitionTo(`${BRANCH}.monitor.check-ins`, {
      params: { branch_id: branchId },
      query: { startOn, endOn, selectedNamedDateRange },
    });
  };
}
