import { Route } from '@core/router/route';
import { defaultDateRange } from '@data/filters/named-date-range-screen';
import { modelTask } from '@data/loading/model-task';
import { CheckInsScreen } from '../check-ins-screen';

export class TruckerCheckInsRoute extends Route {
  override screen = this.screenState(CheckInsScreen);
  override behaviours = [defaultDateRange()];

  override modelTask = modelTask(this, () => this.screen.compareBy('driver'));
}
