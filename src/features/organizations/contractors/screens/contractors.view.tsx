import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { ContractorsRoute } from './contractors.route';

export const ContractorsView = routeView(ContractorsRoute, ({ modelTask }) => (
  <PageLayout
    title="Contractors"
    icon="contractor"
    actions={
      <BtnLinkTo to="~contractors.new" variant="primary" icon="plus">
        New Contractor
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Contractors"
      from={modelTask}
      empty={{
        icon: 'contractor',
        title: 'No contractors yet',
        description: 'Add a contractor to assign plans to it.',
      }}
    >
      {(contractor) => (
        <ListItem
          link={{ to: '~contractors.show', params: { contractor_id: contractor.id } }}
          title={contractor.name}
        />
      )}
    </LoadedList>
  </PageLayout>
));
