import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import type { Zone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import type { AfterSave } from '../chart-props';
import type { MovementChartState } from '../movement-chart-state';
import { draftsBy } from './moved-times';
import { PseudoTrip } from './pseudo-trip';

/** The trips of the movement's shifts, and the one that is selected. */
export class ChartTrips extends ViewState<{ chart: MovementChartState }> {
  @tracked accessor selectedTrip: PseudoTrip | null = null;

  readonly loading = computedTask(
    this,
    () => (this.props.chart.props.showsTrips ? this.props.chart.shiftIds.join(',') : ''),
    function* (shiftIds): Flow<RecordOf<'trip'>[]> {
      if (!shiftIds) return [];

      return yield* this.use(QueryAll).perform('trip', {
        filter: { 'tender-job-schedule-shift': shiftIds },
        include: 'origin,destination,tender-job-schedule-shift,material-transactions',
      });
    },
  );

  readonly #draftOf = draftsBy((trip: RecordOf<'trip'>): PseudoTrip => new PseudoTrip(trip, this));

  readonly afterSave: AfterSave = () => this.props.chart.props.afterTripSave?.();

  get trips(): PseudoTrip[] {
    const timed = (this.loading.value ?? []).filter(
      ({ originAt, destinationAt }) => originAt ?? destinationAt,
    );

    return sortBy(timed, (trip) => trip.originAt ?? trip.destinationAt).map(this.#draftOf);
  }

  get timeZoneId(): Zone {
    return this.props.chart.timeZoneId;
  }

  /** Selects a trip and its time range. A click on the selected trip clears both, and so does null. */
  readonly onTripClick = (trip: PseudoTrip | null): void => {
    if (this.selectedTrip?.saveTask.isIdle) this.selectedTrip.reset();

    this.selectedTrip = trip === this.selectedTrip ? null : trip;
    this.props.chart.mark(this.selectedTrip?.range ?? null);
  };
}
