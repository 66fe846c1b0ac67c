import { Route } from '@core/router/route';
import { ReadingsScreen } from '../readings-screen';

export class TractorReadingsRoute extends Route {
  override screen = this.screenState(ReadingsScreen);
}
