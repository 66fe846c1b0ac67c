import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { PressReleaseForm } from '../press-release-form';
import { NewPressReleaseRoute } from './press-release-forms.route';

export const NewPressReleaseView = routeView(NewPressReleaseRoute, ({ modelTask }) => (
  <PageLayout title="New Press Release" icon="press-releases" width="narrow">
    <Loaded from={modelTask}>{(release) => <PressReleaseForm pressRelease={release} />}</Loaded>
  </PageLayout>
));
