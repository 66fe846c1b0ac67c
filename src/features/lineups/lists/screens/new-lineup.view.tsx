import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { LineupForm } from '../lineup-form';
import { NewLineupRoute } from './new-lineup.route';

export const NewLineupView = routeView(NewLineupRoute, ({ modelTask }) => (
  <PageLayout title="New Lineup" icon="lineup" width="narrow">
    <Loaded from={modelTask}>{(lineup) => <LineupForm key={lineup.clientId} lineup={lineup} />}</Loaded>
  </PageLayout>
));
