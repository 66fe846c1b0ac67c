import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { companyOf } from '@features/management/companies/company';
import { PageLayout } from '@ui/page/page-layout';
import { IssueForm } from '../issue-form';

export const NewIssueView = routeView(Route, ({ route }) => (
  <PageLayout title="New Open Door Issue" icon="inbox" width="narrow">
    <IssueForm company={companyOf(route)} onDone={() => route.transitionTo('~open-door-issues')} />
  </PageLayout>
));
