import type { Behaviour } from '@core/router/behaviour';
import type { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { type Day, isValidIsoDate, validDay } from '@lib/dates/day';
import { DEFAULT_NAMED_DATE_RANGE, namedDateRanges, type NamedDateRange } from '@lib/dates/day-ranges';
import { isValidDate, toDate, type Instant } from '@lib/dates/instant';
import { instantAt, timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

// `replace` adds no entry to the browser's history. Otherwise the Back button would lead to the same page without its days.
const RELOADS = { refreshModel: true, replace: true };

/** The state of a report screen that is filtered by a named range of days. Its route takes `defaultDateRange()`. */
export class NamedDateRangeScreen<R extends Route = Route> extends Screen<R> {
  @queryParam(RELOADS) accessor startOn: Day | null = null;
  @queryParam(RELOADS) accessor endOn: Day | null = null;
  @queryParam({ replace: true }) accessor selectedNamedDateRange: string | null = null;

  /** Shifts that start later than this do not count. Only the range "today" sets it. */
  @queryParam(RELOADS) accessor startAtMax: string | null = null;

  /**
   * The time of day of `startAtMax`, on the last day of the range. If a limit was set yesterday, "today" keeps its time. Undefined if
   * the address has no valid limit.
   */
  get latestStart(): Date | undefined {
    const zone = this.defaultTimeZoneId;
    const lastDay = validDay(this.endOn);
    const instant = new Date(this.startAtMax ?? '');
    if (!isValidDate(instant)) return undefined;

    return lastDay ? instantAt(lastDay, timeOf(instant, zone), zone) : instant;
  }

  /** The organization of the report. A day begins at midnight in its time zone. */
  get organization(): Maybe<{ defaultTimeZoneId?: Maybe<Zone> }> {
    return undefined;
  }

  get defaultTimeZoneId(): Zone {
    return this.organization?.defaultTimeZoneId || this.use(NavHierarchy).timeZoneId;
  }

  get namedDateRanges(): NamedDateRange[] {
    return namedDateRanges(this.use(DateTimeFormatter).today(this.defaultTimeZoneId));
  }

  /** Selects a range by its name. For an unknown name, the days stay and no range is selected. */
  readonly selectNamedDateRange = (name: Maybe<string>): void => {
    const range = this.namedDateRanges.find((candidate) => candidate.name === name);

    this.selectedNamedDateRange = range?.name ?? null;
    if (range?.name !== 'today') this.startAtMax = null;
    if (!range) return;

    this.startOn = range.startOn;
    this.endOn = range.endOn;
  };

  readonly setStartAtMax = (time: Maybe<Instant>): void => {
    if (time) this.startAtMax = toDate(time).toISOString();
  };
}

/** Sets the default range before the first load, if the address has no valid days. */
export function defaultDateRange(): Behaviour {
  return {
    beforeModel({ screen }) {
      if (!(screen instanceof NamedDateRangeScreen)) return;
      if (isValidIsoDate(screen.startOn) && isValidIsoDate(screen.endOn)) return;

      const named = screen.namedDateRanges.find(({ name }) => name === screen.selectedNamedDateRange);
      screen.selectNamedDateRange(named?.name ?? DEFAULT_NAMED_DATE_RANGE);
    },
  };
}
