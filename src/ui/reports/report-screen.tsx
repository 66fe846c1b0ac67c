import type { Route } from '@core/router/route';
import type { Router } from '@core/router/router';
import type { RouteNode } from '@core/router/tree/route-node';
import { validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { Filter, FilterHost } from '@ui/filters/filter';
import { type FilteredScreen, filteredScreen } from '@ui/filters/filtered-screen';
import { filters as kinds } from '@ui/filters/filters';
import { daysOrDefault, type Period } from './periods';

interface ReportPeriod extends Period {
  /** The names of the first and the last day in the address. By default, `startOn` and `endOn`. */
  as?: readonly [start: string, end: string];
  /** Names the days in the filter. By default, "Dates". */
  label?: string;
}

type ReportScreenClass<Table> = new <R extends Route = Route>(
  router: Router,
  node: RouteNode,
) => FilteredScreen<R> & { -readonly [Name in keyof Table]: string } & {
  startOn: string;
  endOn: string;
  /** Always two valid days in order, even if the address has others. */
  readonly period: DayRange;
};

/**
 * Returns the base class for the screen of a report or a list whose first filter is a period: `class VolumeScreen extends
 * reportScreen(THIS_YEAR, { … }) {}`.
 */
export function reportScreen(period: ReportPeriod): ReportScreenClass<Record<never, never>>;
export function reportScreen<Table extends Readonly<Record<string, Filter>>>(
  period: ReportPeriod,
  filters: Table,
): ReportScreenClass<Table>;
export function reportScreen(period: ReportPeriod, filters?: Readonly<Record<string, Filter>>) {
  const [startKey, endKey] = period.as ?? ['startOn', 'endOn'];
  const todayOf = (screen: FilterHost) => screen.use(DateTimeFormatter).readersToday();

  function daysOf(screen: FilterHost): DayRange {
    const startOn = screen.filterValue('startOn');
    const endOn = screen.filterValue('endOn') || (period.isLoneStartOneDay ? startOn : '');
    const loneEnd = validDay(startOn) ? undefined : validDay(endOn);

    return daysOrDefault({ startOn, endOn }, period.default(todayOf(screen), loneEnd));
  }

  const startOn = kinds.dayRange({
    label: period.label ?? 'Dates',
    as: startKey,
    sentAs: false,
    end: 'endOn',
    isLeading: true,
    offersSingleDay: period.offersSingleDay ?? false,
    presets: (screen) => period.presets?.(todayOf(screen)) ?? [],
    daysOf,
  });

  const Base = filteredScreen({ startOn, endOn: { as: endKey, sentAs: false }, ...filters });

  return class extends Base {
    get period(): DayRange {
      return daysOf(this);
    }
  };
}
