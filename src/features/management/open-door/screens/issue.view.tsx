import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { IssuePage } from '../issue-page';
import { IssueRoute } from './issues.route';

export const IssueView = routeView(IssueRoute, ({ modelTask }) => {
  const navigate = useNavigate();

  return <IssuePage from={modelTask} afterDelete={() => navigate('~open-door-issues', { replace: true })} />;
});
