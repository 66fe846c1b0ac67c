import { routeView } from '@core/router/route-view';
import { JumpToRecordRoute } from './jump-to-record.route';
import { NothingToOpen } from './nothing-to-open';

export const JumpToRecordView = routeView(JumpToRecordRoute, () => <NothingToOpen />);
