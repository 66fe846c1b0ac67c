import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { LineupItem } from '../lineup-items';
import { CustomerLineupsRoute } from './customer-lineups.route';

export const CustomerLineupsView = routeView(CustomerLineupsRoute, ({ modelTask }) => (
  <PageLayout
    title="Lineups"
    icon="lineup"
    actions={
      <BtnLinkTo to="~lineups.new" variant="primary" icon="plus">
        New Lineup
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Lineups"
      from={modelTask}
      empty={{
        icon: 'lineup',
        title: 'No lineups yet',
        description: 'A lineup gathers the plans of a day or a night, so that their shifts get truckers.',
      }}
    >
      {(lineup) => <LineupItem lineup={lineup} />}
    </LoadedList>
  </PageLayout>
));
