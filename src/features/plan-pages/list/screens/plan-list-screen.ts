import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { queryParam } from '@core/router/screen';
import { planOwnerOf } from '@features/plans/navigation/plan-owner';
import { type Day, dayOf, validDay } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { runInAction } from 'mobx';
import { PLAN_FILTER_TABLE } from '../filters/plan-filter-table';
import { referencePairOf } from '../filters/reference-pair';
import type { PlanListScope } from '../plan-list-scope';

export class PlanListScreen extends filteredScreen(PLAN_FILTER_TABLE) {
  /** Empty for today. */
  @queryParam({ refreshModel: true }) accessor startOn = '';
  /** Empty if the list shows a single day. */
  @queryParam({ refreshModel: true }) accessor endOn = '';

  /** The time of the last load. A list that stays open overnight shows this day until it is loaded again. */
  @tracked accessor askedAt = this.use(Clock).now();

  get scope(): PlanListScope {
    const startOn = validDay(this.startOn);
    const endOn = validDay(this.endOn);
    const firstDay = startOn ?? this.today;

    return {
      ...planOwnerOf(this.params),
      startOn: firstDay,
      endOn: endOn && endOn >= firstDay ? endOn : undefined,
      search: this.searchFilter,
      isSearchingAllDays: !!this.searchFilter && !(startOn && endOn),
    };
  }

  /** A customer's own list has no filter by customer. */
  override get searchParams(): string[] {
    return super.searchParams.filter((name) => this.offers(name));
  }

  override filterValue(name: string): string {
    return this.offers(name) ? super.filterValue(name) : '';
  }

  /** Sets the days. This clears the statuses and the flags, because they were meant for the former day. */
  readonly setDateRange = ({ startOn, endOn = '' }: { startOn: Day; endOn?: Day }): void => {
    // The address leaves out today, so that an open list moves on with the days. If the list still shows yesterday, the address
    // names today. Otherwise, it would not change, and the list would not load.
    const isToday = !endOn && startOn === this.today && startOn === this.use(NavHierarchy).today;

    runInAction(() => {
      this.startOn = isToday ? '' : startOn;
      this.endOn = endOn;
      this.resetQuery('statuses', 'others');
    });
  };

  @cached private get today(): Day {
    return dayOf(this.askedAt, this.use(NavHierarchy).planningTimeZoneId);
  }

  private offers(name: string): boolean {
    return name !== 'customers' || !this.params.customer_id;
  }

  private get searchFilter(): Record<string, string> | undefined {
    const reference = referencePairOf(this.referenceData);
    const entries = Object.entries({
      q: this.jobNameOrNumber.trim(),
      'q-segments': this.hasJobProductionPlanSegmentDescriptionLike.trim(),
      reference_data: reference ? `${reference.key}|${reference.value}` : '',
      job_site: this.jobSite,
    }).filter(([, value]) => value);

    return entries.length > 0 ? Object.fromEntries(entries) : undefined;
  }
}
