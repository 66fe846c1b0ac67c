import { resource } from '@demo/engine/resource';
import { daysBetween, dayOf } from '@lib/dates/day';
import { range } from '@lib/lists/range';
import { roundTo } from '@lib/numbers/arithmetic';
import { mean } from '@lib/numbers/statistics';

const MS_PER_DAY = 86_400_000;
const MOST_DAYS = 400;
const FIRST_HOUR = 6;
const LAST_HOUR = 17;

/**
 * Invents the tons that were sold in an hour, so that a year of sales needs no tickets. Mornings are busiest. Sundays and rainy days
 * have no sales.
 */
function tonsSold(siteId: string, day: string, hour: number): number {
  const dayNumber = Date.parse(day) / MS_PER_DAY;
  const isClosed = new Date(day).getUTCDay() === 0 || dayNumber % 7 === Number(siteId) % 7;
  if (isClosed || hour < FIRST_HOUR || hour > LAST_HOUR) return 0;

  const usual = 190 - Math.abs(hour - 9) * 18 + ((hour * 29) % 5) * 12;
  const swing = (dayNumber * 37 + hour * 53) % 101;

  return swing < 12 ? 0 : Math.max(0, Math.round(usual * (0.5 + swing / 100)));
}

export const rateSummaries = resource('material-transaction-rate-summaries', {
  required: ['material-site'],
  onCreate(summary, { calendar }) {
    const siteId = summary.one('material-site')?.id ?? '';
    const [start, end] = [
      dayOf(summary.text('start-at'), calendar.zone),
      dayOf(summary.text('end-at'), calendar.zone),
    ];
    const days = start <= end ? daysBetween(start, end).slice(-MOST_DAYS) : [];

    const results = days.flatMap((date) =>
      range(0, 23).map((hour) => ({ date, hour, tons_sum: tonsSold(siteId, date, hour) })),
    );
    const sparse = results.filter((row) => row.tons_sum > 0);

    summary.set({
      results,
      'sparse-results': sparse,
      'descriptive-statistics': statisticsOf(results.map((row) => row.tons_sum)),
      'sparse-descriptive-statistics': statisticsOf(sparse.map((row) => row.tons_sum)),
    });
  },
});

function statisticsOf(values: readonly number[]) {
  const middle = mean(values) ?? 0;
  const variance = mean(values.map((value) => (value - middle) ** 2)) ?? 0;

  return { mean: roundTo(middle, 2), standard_deviation: roundTo(Math.sqrt(variance), 2) };
}
