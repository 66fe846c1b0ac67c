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

const KEPT = { replace: true };
const DEFAULT_SORT = 'tonsSum';

/** The settings of a summary report. Lists are joined by commas, and `filters` is a JSON object as text. */
export class SummaryScreen extends Screen {
  @queryParam(KEPT) accessor startDate = '';
  @queryParam(KEPT) accessor endDate = '';
  @queryParam(KEPT) accessor groupBys = '';
  @queryParam(KEPT) accessor sortBy = '';
  @queryParam(KEPT) accessor sortDirection = '';
  @queryParam(KEPT) accessor explicitMetrics = '';
  @queryParam(KEPT) accessor preset = '';
  @queryParam(KEPT) accessor filters = '{}';

  /** In days from today. An offset wins over the date beside it. */
  @tracked accessor startDateOffset = '';
  @tracked accessor endDateOffset = '';

  @tracked accessor chartXAxis = 'date';
  @tracked accessor chartYAxis = DEFAULT_SORT;
  @tracked accessor chartGroupBy = this.node.paramNames.includes('customer_id') ? 'planner' : 'customer';

  /** The last thirty days, unless the address names others. */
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

  /** A text that is no JSON object counts as no filters. */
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

  /** Null takes the filter off. */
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

  /** The chosen ones that there are, in their chosen order. */
  chosen(list: 'groupBys' | 'explicitMetrics', offered: object): string[] {
    return [...new Set(splitCommaList(this[list]))].filter((name) => Object.hasOwn(offered, name));
  }
}

/** An organization's report can be kept as "the last thirty days". */
export class OrganizationSummaryScreen extends SummaryScreen {
  @queryParam(KEPT) override accessor startDateOffset = '';
  @queryParam(KEPT) override accessor endDateOffset = '';
}

/** The administrators' report keeps its chart in the address, and its days as dates. */
export class AdminSummaryScreen extends SummaryScreen {
  @queryParam(KEPT) override accessor chartXAxis = '';
  @queryParam(KEPT) override accessor chartYAxis = '';
  @queryParam(KEPT) override accessor chartGroupBy = '';

  protected override setPresetDates({ startDateOffset, endDateOffset }: Preset): void {
    const today = this.use(DateTimeFormatter).readersToday();

    this.startDate = addDays(today, startDateOffset);
    this.endDate = addDays(today, endDateOffset);
  }
}
