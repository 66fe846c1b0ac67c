import { queryParam, Screen } from '@core/router/screen';
import { JUMP_TARGETS } from '../jump-targets';
import { JumpRoute } from './jump.route';

class JumpToScreen extends Screen {
  @queryParam({ as: 'routeName', refreshModel: true }) accessor targetName = '';
  @queryParam({ refreshModel: true }) accessor id = '';
}

/** Opens `#/jump-to?routeName=…&id=…`. */
export class JumpToRoute extends JumpRoute {
  override screen = this.screenState(JumpToScreen);

  protected override get destination() {
    const { targetName, id } = this.screen;
    return { target: JUMP_TARGETS.find(({ routeName }) => routeName === targetName), id };
  }
}
