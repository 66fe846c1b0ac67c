import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { earliest, isBefore, latest } from '@lib/dates/compare-dates';
import { wholeMinutesBetween } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { maxAtLeastZero } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { milesBetweenSites, pointOfSite } from '@platform/maps/geometry';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { nearest } from '@ui/charts/scales';
import { DriverDayMovement } from '../tracks/driver-day-movement';
import type { ShiftMovement } from '../tracks/driver-movement-fetcher';
import { proximityFragments } from '../tracks/location-fragment';
import { getLocationValue, overlaps, type Sample, type TimeRange, trackOf } from '../tracks/track';
import type { DriverMovementChartProps } from './chart-props';

const NEAR_TRACK = { minutes: 5, shareOfHeight: 0.05 };

type Site = RecordOf<'job-site'> | RecordOf<'material-site'>;

/** An event on the chart that the user can select. */
interface Selectable {
  incident?: RecordOf<'incident'>;
  jobSiteTime?: RecordOf<'job-site-time'>;
}

/** The state of a chart: the track and the sites to draw, the position of the pointer, and the selected range. */
export class MovementChartState extends ViewState<DriverMovementChartProps> {
  /**
   * The time at the pointer. Only the read-out may read it, so that a moving pointer redraws nothing else. `miles` is missing if
   * the user moves it with the keyboard.
   */
  @tracked accessor cursor: { at: Date; miles?: number } | null = null;
  @tracked accessor markedRange: TimeRange | null = null;
  @tracked accessor zoomedRange: TimeRange | null = null;
  @tracked private accessor clicked: (Selectable & { range: TimeRange }) | null = null;
  @tracked accessor isAddingLocationMode = false;
  @tracked accessor selectedValueForLocationCreation: Sample | null = null;

  /**
   * The minutes that a truck needs from the job site to each material site, by the material site's id. A driver day has several
   * job sites, so it has no minutes.
   */
  readonly drivingMinutesToMaterialSite = computedTask(
    this,
    () => (this.shiftMovement ? [this.jobSite, ...this.props.movement.materialSites] : []),
    function* ([jobSite, ...materialSites]): Flow<Map<string, number>> {
      const minutes = new Map<string, number>();
      if (!jobSite) return minutes;

      for (const site of compact(materialSites))
        minutes.set(
          site.id,
          yield* this.use(GoogleMapsService).getDrivingTime(pointOfSite(jobSite), pointOfSite(site)),
        );

      return minutes;
    },
  );

  @cached get track() {
    return trackOf(this.props.movement);
  }

  /** The movement, if it belongs to one shift. Undefined for a driver day. */
  get shiftMovement(): ShiftMovement | undefined {
    const { movement } = this.props;
    return movement instanceof DriverDayMovement ? undefined : movement;
  }

  get shiftIds(): string[] {
    return compact(this.#shiftMovements.map((movement) => movement.tenderJobScheduleShiftId));
  }

  get jobProductionPlans(): RecordOf<'job-production-plan'>[] {
    const { movement, jobProductionPlan } = this.props;
    if (jobProductionPlan) return [jobProductionPlan];

    return movement instanceof DriverDayMovement
      ? movement.jobProductionPlans
      : compact([movement.jobProductionPlan]);
  }

  get timeZoneId(): Zone {
    const [plan] = this.jobProductionPlans;
    return this.props.timeZoneId ?? zoneOf(plan ?? this.use(NavHierarchy));
  }

  get jobSite(): RecordOf<'job-site'> | undefined {
    return this.props.movement.jobSite ?? this.jobProductionPlans[0]?.jobSite ?? undefined;
  }

  /** The sites with their distance from the job site. The job site itself is missing. */
  @cached get distantSites(): { site: Site; miles: number }[] {
    const { movement } = this.props;
    const sites = [
      ...movement.materialSites,
      ...(movement instanceof DriverDayMovement ? movement.jobSites : []),
    ];

    return sites.flatMap((site) => {
      const miles = milesBetweenSites(this.jobSite, site);
      return miles === null ? [] : { site, miles };
    });
  }

  get maxDistanceBetweenSites(): number {
    return (
      this.props.maxDistanceBetweenSites ??
      Math.ceil(maxAtLeastZero(this.distantSites.map(({ miles }) => miles)))
    );
  }

  /**
   * The height of the chart in miles. If the page gives tickets, the chart only has to show their hauls. A long drive from home
   * is then cut off.
   */
  get topMiles(): number {
    const showFullYScale = !this.props.materialTransactions || this.maxDistanceBetweenSites === 0;
    const samples = this.zoomedRange
      ? getLocationValue(this.track, this.zoomedRange).values
      : this.track.samples;
    const furthest = showFullYScale ? samples.reduce((most, { miles }) => Math.max(most, miles), 0) : 0;

    return Math.max(1, this.maxDistanceBetweenSites, furthest);
  }

  get incidents(): RecordOf<'incident'>[] {
    return this.#shiftMovements.flatMap((movement) =>
      withoutAbandoned(movement.tenderJobScheduleShift?.incidents),
    );
  }

  /** The range of the time axis. Undefined if no time is known. */
  get timeRange(): TimeRange | undefined {
    const { movement, chartStartAtMin, chartEndAtMin, timeCards = [] } = this.props;
    const startAt = earliest([
      chartStartAtMin,
      movement.minEventAt,
      ...[...timeCards, ...this.incidents].map((each) => each.startAt),
    ]);
    const endAt = latest([
      chartEndAtMin,
      movement.maxEventAt,
      ...timeCards.map((card) => card.endAtDate),
      ...this.incidents.map((incident) => incident.endAt),
    ]);

    return this.zoomedRange ?? (startAt && endAt && { startAt, endAt });
  }

  @cached get jobSiteProximityFragments() {
    return proximityFragments(this.track, this.jobSite);
  }

  /** The truck's stays near material sites. A site's stays are missing until its driving minutes are loaded. */
  @cached get materialSiteProximityFragments() {
    return this.distantSites.flatMap(({ site, miles }) => {
      const minutes = this.drivingMinutesToMaterialSite.value?.get(site.id);
      const stays = minutes === undefined ? [] : proximityFragments(this.track, site, minutes);

      return stays.map((stay) => ({ ...stay, miles }));
    });
  }

  /** The stays at the job site that no recorded job site time covers. */
  get nonOverlappingJobSiteSegments() {
    const times = (this.props.jobSiteTimes ?? []).flatMap(({ startAt, endAt }) =>
      startAt && endAt ? { startAt, endAt } : [],
    );

    return this.track.stretches
      .filter((stretch) => stretch.model_name === 'JobSite' && String(stretch.site_id) === this.jobSite?.id)
      .filter((stretch) => !times.some((time) => overlaps(stretch, time)));
  }

  /** The selected incident or job site time. Empty once the user has marked another range. */
  get selected(): Selectable {
    return this.clicked?.range === this.markedRange ? (this.clicked ?? {}) : {};
  }

  get isCursorOverPath(): boolean {
    const { at, miles } = this.cursor ?? {};
    if (!at || miles === undefined) return false;

    const reach = NEAR_TRACK.shareOfHeight * this.topMiles;
    return this.track.samples.some(
      (sample) =>
        Math.abs(wholeMinutesBetween(sample.at, at)) < NEAR_TRACK.minutes &&
        Math.abs(sample.miles - miles) < reach,
    );
  }

  /** Returns the movement of the shift at a time. If two shifts overlap, the earlier one counts, as in the track. */
  movementAt(at: Date): ShiftMovement | undefined {
    const movements = this.#shiftMovements;
    return movements.find(({ maxEventAt }) => !isBefore(maxEventAt, at)) ?? movements.at(-1);
  }

  /** Returns the sample that is nearest to a time, in whole minutes. If two are equally near, it returns the first. */
  sampleNearest(at: Date): Sample | undefined {
    return nearest(this.track.samples, 0, (sample) => wholeMinutesBetween(sample.at, at));
  }

  readonly mark = (range: TimeRange | null): void => {
    this.markedRange = range;
    this.props.onHighlightEnd?.(range ? getLocationValue(this.track, range).values : [], range);
  };

  /** Marks a range, and selects the incident or job site time that it belongs to. A second click clears both. */
  readonly select = (range: TimeRange, event: Selectable = {}): void => {
    const { incident, jobSiteTime } = this.selected;
    const isSelected =
      Boolean(incident ?? jobSiteTime) && incident === event.incident && jobSiteTime === event.jobSiteTime;

    this.clicked = isSelected ? null : { ...event, range };
    this.mark(isSelected ? null : range);
  };

  readonly stopAddingLocation = (): void => {
    this.isAddingLocationMode = false;
    this.selectedValueForLocationCreation = null;
  };

  get #shiftMovements(): readonly ShiftMovement[] {
    const { movement } = this.props;
    return movement instanceof DriverDayMovement ? movement.movements : [movement];
  }
}
