import { routeView } from '@core/router/route-view';
import { OrganizationList } from '@features/organizations/directory/organization-list';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { BusinessUnitOptions } from '@records/option-lists/business-unit-options';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { CustomersRoute } from './customers.route';

export const CustomersView = routeView(CustomersRoute, ({ route, screen }) => {
  const branchId = route.param('branch_id');
  const hasBusinessUnits = Boolean(route.use(BusinessUnitOptions).forBranch(branchId).value?.length);

  return (
    <PageLayout
      title="Customers"
      icon="customer"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <>
          {hasBusinessUnits && (
            <BusinessUnitPicker
              label="Business unit"
              isLabelHidden
              isClearable
              blankLabel="All business units"
              className="w-48"
              value={screen.selectedBusinessUnitId}
              onChange={(id: string | null) => (screen.selectedBusinessUnitId = id)}
            />
          )}
          <BtnLinkTo to="~customers.new" variant="primary" icon="plus">
            New Customer
          </BtnLinkTo>
        </>
      }
    >
      <OrganizationList
        modelName="customer"
        filter={{ broker: branchId, ...screen.filter }}
        selectedBusinessUnitId={screen.selectedBusinessUnitId}
        isShowingBusinessUnits={hasBusinessUnits}
        empty={emptyOrNoMatches(screen, {
          icon: 'customer',
          title: screen.selectedBusinessUnitId
            ? 'No active customers in this business unit'
            : 'No active customers',
          description: 'A customer plans the jobs for which the branch finds trucks.',
        })}
      />
    </PageLayout>
  );
});
