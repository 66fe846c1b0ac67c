import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { listOrHome } from '@session/guards/list-or-home';
import { IssuePage } from '../issue-page';
import { IssueRoute } from './issues.route';

export const IssueView = routeView(IssueRoute, ({ route, modelTask }) => {
  const navigate = useNavigate();

  return (
    <IssuePage
      from={modelTask}
      afterDelete={() => navigate(listOrHome(route, '~open-door-issues'), { replace: true })}
    />
  );
});
