import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { CheckInsScreen } from '../check-ins-screen';
import { defaultDateRange } from '../named-date-range-screen';

export class TruckerCheckInsRoute extends Route {
  override screen = this.screenState(CheckInsScreen);
  override behaviours = [defaultDateRange()];

  override modelTask = modelTask(this, () => this.screen.compareBy('driver'));
}
