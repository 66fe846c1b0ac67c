import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CohortForm } from '../cohort-form';
import { NewCohortRoute } from './new-cohort.route';

export const NewCohortView = routeView(NewCohortRoute, ({ modelTask }) => (
  <PageLayout title="New Group of Units" icon="layers" width="narrow">
    <Loaded from={modelTask}>{(cohort) => <CohortForm cohort={cohort} />}</Loaded>
  </PageLayout>
));
