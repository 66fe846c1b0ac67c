import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { lastTwoWeeks } from '../periods';

const businessUnit = recordFilters.businessUnit({ as: 'businessUnit', sentAs: 'business_unit' });

const overviewScreen = (
  availableSplits: readonly string[],
  usual: string,
  narrowing: Record<string, Filter> = {},
) =>
  class extends reportScreen(
    { default: lastTwoWeeks, presets: THIS_YEAR.presets },
    {
      selectedSplitBy: filters.choice({
        as: 'selectedSplitBy',
        label: 'Split By',
        options: availableSplits,
        default: usual,
        isClearable: false,
        isStanding: true,
        sentAs: false,
      }),
      ...(narrowing as Record<never, Filter>),
    },
  ) {
    get splitBy(): string {
      return availableSplits.includes(this.selectedSplitBy) ? this.selectedSplitBy : usual;
    }
  };

const SCREENS = {
  broker: overviewScreen(['customer', 'trucker', 'planner'], 'customer', { businessUnit }),
  customer: overviewScreen(['planner', 'trucker', 'driver'], 'planner', { businessUnit }),
  trucker: overviewScreen(['planner', 'customer', 'driver'], 'planner'),
};

export class TimeCardOverviewRoute extends Route {
  override screen = this.screenState(SCREENS[this.scope]);

  private get scope(): keyof typeof SCREENS {
    const { paramNames } = this.node;
    if (paramNames.includes('trucker_id')) return 'trucker';

    return paramNames.includes('customer_id') ? 'customer' : 'broker';
  }
}
