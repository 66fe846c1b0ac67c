import { routeView } from '@core/router/route-view';
import { Playbook } from '../playbook';
import { PlaybookRoute } from './playbook.route';

/** Shows the playbook of a branch, of a project, or of all organizations. */
export const PlaybookView = routeView(PlaybookRoute, ({ route }) => <Playbook route={route} />);
