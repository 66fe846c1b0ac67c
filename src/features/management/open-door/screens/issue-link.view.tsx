import { routeView } from '@core/router/route-view';
import { IssuePage } from '../issue-page';
import { IssueLinkRoute } from './issues.route';

export const IssueLinkView = routeView(IssueLinkRoute, ({ route, modelTask }) => (
  <IssuePage from={modelTask} afterDelete={() => route.replaceWith('browse')} />
));
