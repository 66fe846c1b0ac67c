import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { PAST_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const PERIOD = { ...PAST_YEAR, as: ['start-on', 'end-on'] } as const;
const businessUnitId = recordFilters.businessUnit({
  label: 'Business Unit',
  as: 'businessUnitId',
  sentAs: 'business_unit',
});

class BranchScreen extends reportScreen(PERIOD, {
  customerId: recordFilters.customer({ label: 'Customer', as: 'customerId', sentAs: 'customer' }),
  businessUnitId,
}) {}

class CustomerScreen extends reportScreen(PERIOD, { businessUnitId }) {}

export class TruckingVolumeRoute extends Route {
  override screen = this.screenState(
    this.node.paramNames.includes('customer_id') ? CustomerScreen : BranchScreen,
  );
}
