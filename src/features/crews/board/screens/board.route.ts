import { Route } from '@core/router/route';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { CrewBoardScreen } from '../crew-board-screen';

export class CrewBoardRoute extends Route {
  override screen = this.screenState(CrewBoardScreen);

  /** A column for each of many days needs the sidebar's room too. */
  override behaviours = [hideSidebar(), maxWidth(6000)];
}
