import { Route } from '@core/router/route';
import { defaultDateRange } from '@data/filters/named-date-range-screen';
import { modelTask } from '@data/loading/model-task';
import { BRANCH } from '@session/navigation/perspectives';
import { CheckInsScreen } from '../check-ins-screen';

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
