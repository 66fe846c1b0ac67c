import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { CUSTOMERS_PAST_YEAR, isOfCustomer } from '../volume-periods';

const businessUnitId = recordFilters.businessUnit({
  label: 'Business Unit',
  as: 'businessUnitId',
  sentAs: 'business_unit',
});

class BranchScreen extends reportScreen(PAST_YEAR, {
  customerId: recordFilters.customer({ label: 'Customer', as: 'customerId', sentAs: 'customer' }),
  businessUnitId,
}) {}

class CustomerScreen extends reportScreen(CUSTOMERS_PAST_YEAR, { businessUnitId }) {}

export class TruckingVolumeRoute extends Route {
  override screen = this.screenState(isOfCustomer(this.node) ? CustomerScreen : BranchScreen);
}
