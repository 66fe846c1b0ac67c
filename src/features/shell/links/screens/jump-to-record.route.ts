import { queryParam, Screen } from '@core/router/screen';
import { JUMP_TARGETS } from '../jump-targets';
import { JumpRoute } from './jump.route';

class JumpToRecordScreen extends Screen {
  @queryParam({ as: 'toResource', refreshModel: true }) accessor toResource = '';
  @queryParam({ as: 'toResourceId', refreshModel: true }) accessor toResourceId = '';
}

/** Opens `#/browse/jump-to?toResource=job-production-plan&toResourceId=…`. */
export class JumpToRecordRoute extends JumpRoute {
  override screen = this.screenState(JumpToRecordScreen);

  protected override get destination() {
    const { toResource, toResourceId: id } = this.screen;
    return { target: JUMP_TARGETS.find(({ type }) => type === toResource), id };
  }
}
