import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { PAST_WEEK, THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class BillableUnitScreen extends reportScreen(
  {
    ...PAST_WEEK,
    presets: THIS_YEAR.presets,
    default: (today) => ({ startOn: today, endOn: today }),
  },
  { stuom: recordFilters.serviceTypeUnitOfMeasure({ label: 'Unit', isStanding: true }) },
) {}

export class BillableUnitRoute extends Route {
  override screen = this.screenState(BillableUnitScreen);
}
