import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { BusinessUnitsRoute } from './business-units.route';

export const BusinessUnitsView = routeView(BusinessUnitsRoute, ({ route, modelTask }) => (
  <PageLayout
    title="Business Units"
    icon="business-unit"
    actions={
      route.currentUserCanCreate && (
        <BtnLinkTo to="~business-units.new" variant="primary" icon="plus">
          New Business Unit
        </BtnLinkTo>
      )
    }
  >
    <LoadedList
      aria-label="Business units"
      from={modelTask}
      empty={{
        icon: 'business-unit',
        title: 'No business units yet',
        description:
          'Business units divide a branch’s work, so that plans and reports can be filtered by them.',
      }}
    >
      {(unit) => (
        <ListItem
          link={{ to: '~business-units.show', params: { business_unit_id: unit.id } }}
          title={unit.companyName}
          aside={unit.externalId}
        />
      )}
    </LoadedList>
  </PageLayout>
));
