import { Route } from '@core/router/route';
import { filters } from '@ui/filters/filters';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { TRAILER_FILTERS } from '../trailer-filters';

/** Earlier than any trailer was added. */
const LONG_AGO = '2000-01-01';

class BranchTrailersScreen extends reportScreen(
  {
    ...PAST_WEEK,
    // The other filters look only at the trailers of these days, so the user needs a way to search all of them.
    presets: (today) => [
      { label: 'Past Week', ...PAST_WEEK.default(today) },
      { label: 'Any Time', startOn: LONG_AGO, endOn: today },
    ],
    as: ['createdOnMin', 'createdOnMax'],
  },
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
