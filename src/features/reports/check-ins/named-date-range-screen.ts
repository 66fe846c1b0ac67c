import type { Behaviour } from '@core/router/behaviour';
import type { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { type Day, isValidIsoDate } from '@lib/dates/day';
import { DEFAULT_NAMED_DATE_RANGE, namedDateRanges, type NamedDateRange } from '@lib/dates/day-ranges';
import { isValidDate, toDate, type Instant } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

// Filling in the default range must not add a history entry, or Back would land on the bare address again.
const RELOADS = { refreshModel: true, replace: true };

/** The state of a report screen that is filtered by a named range of days. Its route takes `defaultDateRange()`. */
export class NamedDateRangeScreen<R extends Route = Route> extends Screen<R> {
  @queryParam(RELOADS) accessor startOn: Day | null = null;
  @queryParam(RELOADS) accessor endOn: Day | null = null;
  @queryParam({ replace: true }) accessor selectedNamedDateRange: string | null = null;

  /** Leaves out the shifts that start later than this; only the range "today" has it. */
  @queryParam(RELOADS) accessor startAtMax: string | null = null;

  /** `startAtMax` as an instant; nothing when the address has none that can be read. */
  get latestStart(): Date | undefined {
    const instant = new Date(this.startAtMax ?? '');
    return isValidDate(instant) ? instant : undefined;
  }

  /** The organization that the report is about. Its time zone tells where a day begins. */
  get organization(): Maybe<{ defaultTimeZoneId?: Maybe<Zone> }> {
    return undefined;
  }

  get defaultTimeZoneId(): Zone {
    return this.organization?.defaultTimeZoneId || this.use(NavHierarchy).timeZoneId;
  }

  get namedDateRanges(): NamedDateRange[] {
    return namedDateRanges(this.use(DateTimeFormatter).today(this.defaultTimeZoneId));
  }

  /** Selects a range by its name. An unknown name clears the selection, and keeps the days. */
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

/** Fills in the days before the first load when the address has none, or malformed ones. */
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
