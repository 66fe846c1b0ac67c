import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { daysBetween } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { forecastDay } from './forecast-day';

interface Options extends DayRange {
  /** Whose plans, and which of them. */
  filter: Readonly<Record<string, unknown>>;
}

const PLANNED = 'submitted,approved,complete';

/** What the plans of a period ask for, day by day. */
export function useForecast({ startOn, endOn, filter }: Options) {
  const queryAll = useService(QueryAll);

  return useComputedTask([startOn, endOn, filter], function* () {
    const plans = yield* queryAll.perform('trucking-forecast.job-production-plan', {
      filter: { status: PLANNED, ...filter, 'start-on-min': startOn, 'start-on-max': endOn },
      include:
        'customer,customer.broker,job-schedule-shifts,job-schedule-shifts.trailer-classification,job-schedule-shifts.start-site',
    });

    const shifts = plans.flatMap((plan) => plan.validJobScheduleShifts);
    const named = shifts.flatMap(({ trailerClassification }) =>
      trailerClassification
        ? [{ id: trailerClassification.id, name: trailerClassification.name ?? 'Unnamed' }]
        : [],
    );
    const trailerClassifications = [
      ...sortBy(uniqBy(named, 'id'), 'name'),
      ...(named.length < shifts.length ? [{ id: null, name: 'Any trailer' }] : []),
    ];

    return daysBetween(startOn, endOn).map((date) => forecastDay(date, shifts, trailerClassifications));
  });
}
