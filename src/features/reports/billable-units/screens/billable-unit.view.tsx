import { routeView } from '@core/router/route-view';
import { BilledQuantities } from '../billed-quantities';
import { BillableUnitRoute } from './billable-unit.route';

export const BillableUnitView = routeView(BillableUnitRoute, ({ screen }) => (
  <BilledQuantities
    title="Service Type and Unit of Measure"
    icon="report"
    screen={screen}
    stuom={screen.stuom}
  />
));
