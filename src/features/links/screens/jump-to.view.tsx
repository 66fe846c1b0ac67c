import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { DeadEnd } from '../dead-end';
import { JumpToRoute } from './jump-to.route';

/** Seen only when the link names no screen that can be jumped to. */
export const JumpToView = routeView(JumpToRoute, () => (
  <PageLayout title="Open Link" width="narrow">
    <DeadEnd title="This link names nothing to open" />
  </PageLayout>
));
