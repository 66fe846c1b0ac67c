import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CohortForm } from '../cohort-form';
import { EditCohortRoute } from './edit-cohort.route';

export const EditCohortView = routeView(EditCohortRoute, ({ modelTask }) => (
  <PageLayout title="Edit Group of Units" icon="layers" width="narrow">
    <Loaded from={modelTask}>{(cohort) => <CohortForm cohort={cohort} />}</Loaded>
  </PageLayout>
));
