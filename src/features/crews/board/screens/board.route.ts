import { Route } from '@core/router/route';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { CrewBoardScreen } from '../crew-board-screen';

export class CrewBoardRoute extends Route {
  override screen = this.screenState(CrewBoardScreen);

  /** Hides the sidebar, because the columns of many days need its room. */
  override behaviours = [hideSidebar(), maxWidth(6000)];
}
