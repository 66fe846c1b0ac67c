import { routeView } from '@core/router/route-view';
import { Playbook } from '../playbook';
import { PlaybookRoute } from './playbook.route';

/** The playbooks of all organizations, and those of a project. */
export const PlaybookView = routeView(PlaybookRoute, ({ route }) => <Playbook route={route} />);
