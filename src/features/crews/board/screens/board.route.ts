import { Route } from '@core/router/route';
import { requireBranchMember, requireCustomerManager } from '@session/guards/guards';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { CrewBoardScreen } from '../crew-board-screen';

/** A column for each of many days needs the sidebar's room too. */
const WIDE = [hideSidebar(), maxWidth(6000)];

export class CustomerCrewBoardRoute extends Route {
  override screen = this.screenState(CrewBoardScreen);

  override behaviours = [requireCustomerManager(), ...WIDE];
}

export class BranchCrewBoardRoute extends CustomerCrewBoardRoute {
  override behaviours = [requireBranchMember(), ...WIDE];
}
