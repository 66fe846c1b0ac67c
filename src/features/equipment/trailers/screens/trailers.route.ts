import { Route } from '@core/router/route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { TRAILER_FILTERS } from '../trailer-filters';

class TrailersScreen extends filteredScreen(TRAILER_FILTERS) {}

export class TrailersRoute extends Route {
  override screen = this.screenState(TrailersScreen);
}
