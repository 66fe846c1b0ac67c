import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sumBy } from '@lib/numbers/statistics';
import { calendarLevels, count, fillIn, type Summary, sumOf } from './summary';

const BAND_WIDTH = 50;

const cardsOf = (day: Row) => day.many('tender-job-schedule-shifts.time-cards');
const costOf = (day: Row) => sumBy(cardsOf(day), (card) => card.number('cost-amount'));

const DRIVER_DAYS: Summary = {
  levels: {
    ...calendarLevels((day) => day.text('start-on')),
    broker: 'broker',
    trucker: 'trucker',
    trailer_classification: 'trailer-classification',
    time_card_cost_band_50: (day) => Math.floor(costOf(day) / BAND_WIDTH) * BAND_WIDTH,
    is_managed: (day) => day.flag('is-managed'),
    is_timecarded: (day) => cardsOf(day).length > 0,
    is_driver_assigned: (day) => !!day.one('driver'),
  },
  metrics: { driver_day_count: count, time_card_cost_sum: sumOf(costOf) },
};

export const driverDaySummaries = resource('driver-day-summaries', {
  onCreate(request, { db }) {
    const days = db.all('trucker-shift-sets').filter((day) => day.get('start-on'));

    fillIn(request, days, DRIVER_DAYS);
  },
});
