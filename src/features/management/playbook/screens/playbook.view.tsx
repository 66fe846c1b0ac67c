import { routeView } from '@core/router/route-view';
import { Playbook } from '../playbook';
import { BranchPlaybookRoute } from './playbook.route';

export const BranchPlaybookView = routeView(BranchPlaybookRoute, ({ route }) => <Playbook route={route} />);
