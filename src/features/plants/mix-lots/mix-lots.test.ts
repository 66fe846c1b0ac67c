import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { calculateTransitionHours, type MixLot, mixLotFigures } from './lot-figures';
import { MixLotMonitor } from './mix-lot-monitor';
import { minutesToEmpty, shownRange, stockRows } from './unsold-stock';

const at = (time: string) => new Date(`2031-03-04T${time}Z`);
const sale = (time: string, tons: number) => ({ transactionAt: at(time), tons });

const lot = (durationHours: number, values: Partial<MixLot> = {}): MixLot => ({
  startAt: null,
  endAt: null,
  startOn: '2031-03-04',
  durationHours,
  tonsPerHourAvg: 100,
  temperatureAvg: 300,
  acTemperatureAvg: 0,
  tons: 100 * durationHours,
  acTons: 0,
  aggTons: 0,
  ...values,
});

test.each([
  ['13:30', 3.5],
  ['14:00', 0],
  ['09:30', -0.5],
])('a run that ends at 10:00 and one that starts at %s lie %d hours apart', (start, hours) => {
  expect(calculateTransitionHours({ endAt: at('10:00') }, { startAt: at(start) })).toBe(hours);
});

test('runs weigh as much as they are long, and cold asphalt cement does not count', () => {
  const figures = mixLotFigures([
    lot(1.5, { tonsPerHourAvg: 200 }),
    lot(2.5, { startOn: '2031-03-05', acTemperatureAvg: 310 }),
  ]);

  expect(figures).toMatchObject({ hoursPerDay: 2, hoursMedian: 2, tonsPerHour: 137.5, acTemperature: 310 });
  expect(mixLotFigures([])).toMatchObject({ tons: 0, acShare: 0, hoursMean: 0 });
});

test('a run without a reading does not lower the averages', () => {
  const figures = mixLotFigures([lot(1), lot(3, { temperatureAvg: null, tonsPerHourAvg: null })]);

  expect(figures).toMatchObject({ hours: 4, temperature: 300, tonsPerHour: 100 });
});

test.each([
  [30, [sale('10:50', 10), sale('10:55', 15), sale('10:58', 10)], 10],
  [100, [sale('10:00', 20), sale('10:30', 20)], 150],
  [100, [sale('10:00', 20)], undefined],
  [0, [sale('10:00', 20)], undefined],
])('%d unsold tons', (unsoldTons, sold, minutes) => {
  expect(minutesToEmpty({ unsoldTons, endAt: at('11:00') }, sold)).toBe(minutes);
});

test('stock is what was mixed less what was sold, and the day is shown from its first event', () => {
  const times = ['06:00', '07:00', '08:00', '09:00', '10:00', '11:00'].map(at);
  const rows = times.map((time, index) => ({
    at: time,
    value: index === 4 ? 50 : 0,
    cumulativeTons: index > 3 ? 50 : 0,
  }));
  const sold = [sale('09:20', 20), sale('10:40', 5)];

  const stock = stockRows(rows, sold, 3600, at('11:10'));
  expect(stock.map(({ unsoldTons }) => unsoldTons)).toEqual([0, 0, 0, -20, 25, 25]);
  // The last hour has not ended yet, so its row ends now.
  expect(stock.slice(-2).map(({ endAt }) => endAt)).toEqual([at('11:00'), at('11:10')]);
  expect(shownRange({ series: [rows], times, sold, lots: [] })).toEqual({ first: 3, last: 5 });
});

test('a load whose ticket was voided is still in stock', async () => {
  const { app, store, demo } = await startServices();
  const ticket = addLiveTicket(demo.db, 'accepted');
  const time = ticket.text('transaction-at');
  addLiveTicket(demo.db, 'accepted', { 'transaction-at': time, 'is-voided': true });

  const monitor = new MixLotMonitor(app, {
    site: await store.find('material-site', ticket.one('material-site')?.id ?? ''),
    startAt: new Date(time),
    endAt: new Date(time),
    interval: 'minute',
    measureIds: [],
    readingMaterialTypeIds: [],
  });

  expect(await monitor.sold.wait()).toMatchObject([{ tons: 20 }]);
});
