import { tracked } from '@core/reactive/tracked';
import { queryParam, Screen } from '@core/router/screen';
import { addDays } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { splitCommaList } from '@lib/lists/membership';
import { isJsonObject } from '@lib/values/objects';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { daysOrDefault } from '@ui/reports/periods';
import type { Sort } from '@ui/tables/column';
import type { Filters, Preset } from './summary-report';

const REPLACES_ADDRESS = { replace: true };
const DEFAULT_SORT = 'tonsSum';

/** The settings of a summary report. Lists are joined by commas. `filters` is a JSON object as text. */
export class SummaryScreen extends Screen {
  @queryParam(REPLACES_ADDRESS) accessor startDate = '';
  @queryParam(REPLACES_ADDRESS) accessor endDate = '';
  @queryParam(REPLACES_ADDRESS) accessor groupBys = '';
  @queryParam(REPLACES_ADDRESS) accessor sortBy = '';
  @queryParam(REPLACES_ADDRESS) accessor sortDirection = '';
  @queryParam(REPLACES_ADDRESS) accessor explicitMetrics = '';
  @queryParam(REPLACES_ADDRESS) accessor preset = '';
  @queryParam(REPLACES_ADDRESS) accessor filters = '{}';

  /** The period, counted in days from today. An offset replaces the date of the same end. */
  @tracked accessor startDateOffset = '';
  @tracked accessor endDateOffset = '';

  @tracked accessor chartXAxis = 'date';
  @tracked accessor chartYAxis = DEFAULT_SORT;
  @tracked accessor chartGroupBy = this.node.paramNames.includes('customer_id') ? 'planner' : 'customer';

  /** The period of the report. Without a choice, it is the last 30 days. */
  get period(): DayRange {
    const today = this.use(DateTimeFormatter).readersToday();
    const dayOf = (offset: string, day: string) =>
      /^-?\d{1,5}$/.test(offset) ? addDays(today, Number(offset)) : day;

    return daysOrDefault(
      {
        startOn: dayOf(this.startDateOffset, this.startDate),
        endOn: dayOf(this.endDateOffset, this.endDate),
      },
      { startOn: addDays(today, -30), endOn: today },
    );
  }

  /** The filters that the user has chosen. If the text in the address is not valid, there are none. */
  get chosenFilters(): Filters {
    try {
      const held: unknown = JSON.parse(this.filters);
      if (!isJsonObject(held)) return {};

      return Object.fromEntries(
        Object.entries(held).flatMap(([key, value]) =>
          typeof value === 'boolean' || typeof value === 'number' || (typeof value === 'string' && value)
            ? [[key, value]]
            : [],
        ),
      );
    } catch {
      return {};
    }
  }

  get sort(): Sort {
    return {
      by: this.sortBy || DEFAULT_SORT,
      direction: this.sortDirection === 'asc' ? 'ascending' : 'descending',
    };
  }

  readonly setSort = ({ by, direction }: Sort): void => {
    this.sortBy = by;
    this.sortDirection = direction === 'ascending' ? 'asc' : 'desc';
  };

  readonly setDates = ({ startOn, endOn }: DayRange): void => {
    this.startDateOffset = '';
    this.endDateOffset = '';
    this.startDate = startOn;
    this.endDate = endOn;
  };

  /** Sets a filter. Null removes it. */
  readonly setFilter = (key: string, value: string | null): void => {
    const { [key]: _, ...others } = this.chosenFilters;

    this.filters = JSON.stringify(value === null ? others : { ...others, [key]: value });
  };

  readonly selectPreset = (preset: Preset): void => {
    this.resetQuery('startDate', 'endDate');
    this.setPresetDates(preset);
    this.preset = preset.label;
    this.groupBys = preset.groupBys.join(',');
    this.explicitMetrics = preset.explicitMetrics?.join(',') ?? '';
    this.setSort({ by: preset.sortBy ?? DEFAULT_SORT, direction: 'descending' });
    this.filters = JSON.stringify(preset.filters ?? {});
  };

  protected setPresetDates({ startDateOffset, endDateOffset }: Preset): void {
    this.startDateOffset = String(startDateOffset);
    this.endDateOffset = String(endDateOffset);
  }

  /** Returns the chosen names of a list, in the user's order. It leaves out names that the report does not offer. */
  chosen(list: 'groupBys' | 'explicitMetrics', offered: object): string[] {
    return [...new Set(splitCommaList(this[list]))].filter((name) => Object.hasOwn(offered, name));
  }
}

/** The report of an organization. Its address can hold "the last 30 days", so that a bookmark always shows the latest days. */
export class OrganizationSummaryScreen extends SummaryScreen {
  @queryParam(REPLACES_ADDRESS) override accessor startDateOffset = '';
  @queryParam(REPLACES_ADDRESS) override accessor endDateOffset = '';
}

/** The administrators' report. Its address has fixed days, and the settings of the chart. */
export class AdminSummaryScreen extends SummaryScreen {
  @queryParam(REPLACES_ADDRESS) override accessor chartXAxis = '';
  @queryParam(REPLACES_ADDRESS) override accessor chartYAxis = '';
  @queryParam(REPLACES_ADDRESS) override accessor chartGroupBy = '';

  protected override setPresetDates({ startDateOffset, endDateOffset }: Preset): void {
    const today = this.use(DateTimeFormatter).readersToday();

    this.startDate = addDays(today, startDateOffset);
    this.endDate = addDays(today, endDateOffset);
  }
}
