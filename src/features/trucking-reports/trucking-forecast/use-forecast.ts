import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { addDays, daysBetween } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { statusGroup } from '@records/plans/status/plan-statuses';
import { forecastDay } from './forecast-day';

interface Options extends DayRange {
  /** The filter for the plans: the organization, and what the user has chosen. */
  filter: Readonly<Record<string, unknown>>;
}

const PLANNED = statusGroup('submitted', 'approved', 'complete');

/** Returns how many trucks the plans of a period need on each day. */
export function useForecast({ startOn, endOn, filter }: Options) {
  const queryAll = useService(QueryAll);

  const forecast = useComputedTask([startOn, endOn, filter], function* () {
    const plans = yield* queryAll.perform('trucking-forecast.job-production-plan', {
      // A night plan of the day before may have trucks that start after midnight. So this loads that day too.
      filter: {
        status: PLANNED.text,
        ...filter,
        'start-on-min': addDays(startOn, -1),
        'start-on-max': endOn,
      },
      include:
        'customer,customer.broker,job-schedule-shifts,job-schedule-shifts.trailer-classification,job-schedule-shifts.start-site',
    });

    const dates = daysBetween(startOn, endOn);
    const shifts = plans
      .flatMap((plan) => plan.validJobScheduleShifts)
      .filter(({ startDate }) => startDate && dates.includes(startDate));
    const named = shifts.flatMap(({ trailerClassification }) =>
      trailerClassification
        ? [{ id: trailerClassification.id, name: trailerClassification.name ?? 'Unnamed' }]
        : [],
    );
    const trailerClassifications = [
      ...sortBy(uniqBy(named, 'id'), 'name'),
      ...(named.length < shifts.length ? [{ id: null, name: 'Any trailer' }] : []),
    ];

    return dates.map((date) => forecastDay(date, shifts, trailerClassifications));
  });
  useRefreshWhileShown(forecast, { every: WHEN_USER_RETURNS });

  return forecast;
}
