import { routeView } from '@core/router/route-view';
import { IssuePage } from '../issue-page';
import { IssueRoute } from './issues.route';

export const IssueView = routeView(IssueRoute, ({ route, modelTask }) => (
  <IssuePage from={modelTask} afterDelete={() => route.replaceWith('~open-door-issues')} />
));
