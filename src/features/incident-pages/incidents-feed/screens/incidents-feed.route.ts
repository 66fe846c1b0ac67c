import { Route } from '@core/router/route';
import { FeedScreen } from '../feed-screen';

export class IncidentsFeedRoute extends Route {
  override screen = this.screenState(FeedScreen);
}
