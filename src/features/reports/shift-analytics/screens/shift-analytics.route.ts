import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { splitCommaList } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { PAST_WEEK, THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import type { Sort } from '@ui/tables/column';
import { ADMIN_FILTERS, WITHIN_BRANCH } from '../admin-filters';
import { isLevel, type Level } from '../levels';

const PERIOD = { ...PAST_WEEK, presets: THIS_YEAR.presets };

function shiftAnalyticsScreen(table: Record<string, Filter>) {
  return class extends reportScreen<Record<never, Filter>>(PERIOD, table) {
    /** The keys of the levels, joined by commas. */
    @queryParam({ replace: true }) accessor levels = '';
    /** The key of the sorted column. A minus before it means descending: "-tons_sum". */
    @queryParam({ replace: true }) accessor sort = '';

    get levelsArray(): Level[] {
      const chosen = uniq(splitCommaList(this.levels)).filter(isLevel);
      if (chosen.length > 0) return chosen;

      const { broker, customer, trucker } = monitoredFilter(this.params);
      if (trucker) return ['driver'];
      return broker || customer ? ['trucker'] : ['broker'];
    }

    get order(): Sort | null {
      if (!this.sort) return null;

      return {
        by: this.sort.replace(/^-/, ''),
        direction: this.sort.startsWith('-') ? 'descending' : 'ascending',
      };
    }

    readonly setOrder = ({ by, direction }: Sort): void => {
      this.sort = direction === 'descending' ? `-${by}` : by;
    };
  };
}

const PlainScreen = shiftAnalyticsScreen({});

const BranchScreen = shiftAnalyticsScreen({
  customer: recordFilters.customer(),
  trucker: recordFilters.trucker(),
  businessUnit: recordFilters.businessUnit({ as: 'businessUnit', sentAs: 'business_unit' }),
  jobNumber: filters.text({ sentAs: 'job_number' }),
});

class AdminScreen extends shiftAnalyticsScreen(ADMIN_FILTERS) {
  override changeParam(name: string, value: string | null): void {
    super.changeParam(name, value);
    if (name === 'branch') this.resetQuery(...WITHIN_BRANCH);
  }
}

const SCREENS: Readonly<Record<string, ReturnType<typeof shiftAnalyticsScreen>>> = {
  admin: AdminScreen,
  branch_id: BranchScreen,
};

export class ShiftAnalyticsRoute extends Route {
  // The pages of a customer and of a trucker have no more filters.
  override screen = this.screenState(SCREENS[this.node.paramNames.at(-1) ?? 'admin'] ?? PlainScreen);
}
