import { routeView } from '@core/router/route-view';
import { Playbook } from '../playbook';
import { PlaybookRoute } from './playbook.route';

/** The playbook of a branch or a project, or those of all organizations. */
export const PlaybookView = routeView(PlaybookRoute, ({ route }) => <Playbook route={route} />);
