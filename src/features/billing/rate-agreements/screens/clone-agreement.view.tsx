import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CloneForm } from '../copying/clone-form';
import { CloneAgreementRoute } from './clone-agreement.route';

export const CloneAgreementView = routeView(CloneAgreementRoute, ({ modelTask }) => (
  <PageLayout title="Clone Rate Agreement" subtitle={modelTask.value?.source.name} icon="copy">
    <Loaded from={modelTask}>{(loaded) => <CloneForm {...loaded} />}</Loaded>
  </PageLayout>
));
