import { Route } from '@core/router/route';
import { filters } from '@ui/filters/filters';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { TRAILER_FILTERS } from '../trailer-filters';

class BranchTrailersScreen extends reportScreen(
  { ...PAST_WEEK, as: ['createdOnMin', 'createdOnMax'] },
  {
    ...TRAILER_FILTERS,
    isManaged: filters.yesNo({
      label: 'Truckers',
      as: 'isManaged',
      default: 'true',
      yes: 'Managed',
      no: 'Not managed',
      sentAs: false,
    }),
  },
) {}

export class BranchTrailersRoute extends Route {
  override screen = this.screenState(BranchTrailersScreen);
}
