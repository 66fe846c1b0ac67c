import { addHours } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { ReadingsReport } from './readings-report';
import { TractorReadingsCard } from './tractor-readings-card';

const ODOMETER = 'tractor-odometer-readings';
const FUEL = 'tractor-fuel-consumption-readings';

test('an invalid reading stops both, and a retry after a refusal makes no twin', async () => {
  const { demo, store, show, user } = await startPiece();
  const day = demo.db
    .all('trucker-shift-sets')
    .find((each) => each.one('tractor') && each.many('odometer-readings').length === 0);
  const driverDay = await store.find('trucker-shift-set', day?.id ?? '', {
    include: 'tractor,driver,odometer-readings,fuel-consumption-readings',
  });
  const saved = (type: string) =>
    demo.db.where(type, { 'driver-day': day }).map((row) => row.number('value'));
  const save = () => user.click(screen.getByRole('button', { name: 'Save' }));
  show(<TractorReadingsCard driverDay={driverDay} />);

  await user.click(screen.getByRole('button', { name: 'Add Readings' }));
  const fuel = screen.getByRole('textbox', { name: 'Fuel' });
  await user.type(screen.getByRole('textbox', { name: 'Odometer' }), '1200');
  await user.type(fuel, '-4');
  await pickOption(user, 'State', 'Alabama');
  await save();
  await waitFor(() => expect(fuel).toBeInvalid());
  expect(saved(ODOMETER)).toEqual([]);

  demo.faults.add({ method: 'POST', path: `/v1/${FUEL}`, status: 422, detail: 'Too much', times: 1 });
  await user.clear(fuel);
  await user.type(fuel, '40');
  await save();
  await screen.findByText('Too much');
  expect(fuel).toHaveValue('40');

  await save();
  expect(await screen.findByText('1,200 mi')).toBeVisible();
  expect(screen.getByText('40 gal')).toBeVisible();
  expect([saved(ODOMETER), saved(FUEL)]).toEqual([[1200], [40]]);
});

test("a day's first readings come from the state of the last ones", async () => {
  const { demo, store, show, user } = await startPiece();
  const days = demo.db
    .all('trucker-shift-sets')
    .filter((each) => each.one('tractor') && each.many('odometer-readings').length === 0);

  for (const day of days.slice(0, 2)) {
    const driverDay = await store.find('trucker-shift-set', day.id, { include: 'tractor,driver' });
    const { unmount } = show(<TractorReadingsCard driverDay={driverDay} />);
    await user.click(screen.getByRole('button', { name: 'Add Readings' }));
    if (day === days[0]) await pickOption(user, 'State', 'Illinois');

    await user.type(screen.getByRole('textbox', { name: 'Odometer' }), '1200');
    await user.click(screen.getByRole('button', { name: 'Save' }));
    await waitFor(() =>
      expect(demo.db.where(ODOMETER, { 'driver-day': day }).map((row) => row.text('state-code'))).toEqual([
        'IL',
      ]),
    );
    unmount();
  }
});

test.each([
  ['the next morning are of the day itself', 24, 24],
  ['during the work are of this moment, also after midnight', 7, 0],
])('readings that a driver adds %s', async (_, hoursSinceStart, hoursSinceReading) => {
  const now = new Date('2026-06-10T03:00-05:00');
  const { demo, show, user } = await startPiece({ now });
  const driverDay = {
    id: demo.db.all('trucker-shift-sets')[0]?.id ?? '',
    timeZoneId: CHICAGO,
    earliestStartAt: addHours(now, -hoursSinceStart),
    driverId: null,
    tractorId: '1',
    tractor: null,
    tenderJobScheduleShifts: [],
    odometerReadings: [],
    fuelConsumptionReadings: [],
  };
  show(<TractorReadingsCard driverDay={driverDay} />);

  await user.click(screen.getByRole('button', { name: 'Add Readings' }));
  await user.type(screen.getByRole('textbox', { name: 'Odometer' }), '1200');
  await pickOption(user, 'State', 'Illinois');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  const reading = demo.db.all(ODOMETER).at(-1);
  const readAt = instantAt(reading?.text('reading-on') ?? '', reading?.text('reading-time') ?? '', CHICAGO);
  expect(readAt).toEqual(addHours(now, -hoursSinceReading));
});

test('a last reading that a driver adds the next day follows the first one of its day', async () => {
  const { demo, store, show, user } = await startPiece({ now: new Date('2026-06-10T12:00-05:00') });
  const { db } = demo;
  const day = db
    .all('trucker-shift-sets')
    .find((each) => each.one('tractor') && each.text('start-on') === db.calendar.day(-2));
  const readings = () =>
    db
      .where(ODOMETER, { 'driver-day': day })
      .map((row) => `${row.text('reading-on')} ${row.text('reading-time')}`);
  for (const row of db.where(ODOMETER, { 'driver-day': day })) row.remove();
  const driverDay = await store.find('trucker-shift-set', day?.id ?? '', {
    include: 'tractor,driver,odometer-readings,fuel-consumption-readings',
  });
  show(<TractorReadingsCard driverDay={driverDay} />);

  for (const value of ['1200', '1350']) {
    await user.click(screen.getByRole('button', { name: 'Add Readings' }));
    await user.type(screen.getByRole('textbox', { name: 'Odometer' }), value);
    if (value === '1200') await pickOption(user, 'State', 'Illinois');
    await user.click(screen.getByRole('button', { name: 'Save' }));
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  }

  const [first = '', last = ''] = readings();
  expect([first.slice(0, 10), last > first]).toEqual([day?.text('start-on'), true]);
});

test('after a truck is exchanged at noon, its driver still enters the last reading of the first one', async () => {
  const { demo, store, show, user } = await startPiece();
  const { db } = demo;
  const day = db
    .all('trucker-shift-sets')
    .find((each) => each.one('tractor') && each.many('odometer-readings').length === 0);
  const second = day?.one('tractor');
  const first = db.all('tractors').find((each) => each !== second);
  db.add(ODOMETER, {
    'driver-day': day,
    tractor: first,
    value: 1200,
    'reading-on': day?.text('start-on'),
    'reading-time': '06:00',
    'state-code': 'IL',
    'unit-of-measure': db.where('unit-of-measures', { name: 'Miles' })[0],
  });
  const driverDay = await store.find('trucker-shift-set', day?.id ?? '', {
    include:
      'tractor,driver,odometer-readings.tractor,odometer-readings.unit-of-measure,fuel-consumption-readings',
  });
  show(<TractorReadingsCard driverDay={driverDay} />);
  expect(screen.getByText(`Tractor ${first?.text('number')}`)).toBeVisible();

  await user.click(screen.getByRole('button', { name: 'Add Readings' }));
  expect(screen.getByRole('combobox', { name: 'Tractor' })).toHaveTextContent(
    `Tractor ${second?.text('number')}`,
  );
  await pickOption(user, 'Tractor', `Tractor ${first?.text('number')}`);
  await user.type(screen.getByRole('textbox', { name: 'Odometer' }), '1300');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() =>
    expect(
      db.where(ODOMETER, { tractor: first, 'driver-day': day }).map((row) => row.number('value')),
    ).toEqual([1200, 1300]),
  );
});

test.each([
  ['the same afternoon', '07:00', 10, '6:45', '10 06:45'],
  ['the next morning', '07:00', 26, '4:30', '10 16:30'],
  ['after midnight, of the evening', '20:00', 6, '8:15', '10 20:15'],
  ['the next evening, of the end of a night', '20:00', 26, '4:30', '11 04:30'],
  ['the next afternoon, of the start', '05:00', 34, '5:15a', '10 05:15'],
])('the time of a reading that a driver types %s falls in the work', async (_, start, hours, typed, time) => {
  const startAt = instantAt('2026-06-10', start, CHICAGO);
  const { demo, show, user } = await startPiece({ now: addHours(startAt, hours) });
  const driverDay = {
    id: demo.db.all('trucker-shift-sets')[0]?.id ?? '',
    timeZoneId: CHICAGO,
    earliestStartAt: startAt,
    driverId: null,
    tractorId: '1',
    tractor: null,
    tenderJobScheduleShifts: [],
    odometerReadings: [],
    fuelConsumptionReadings: [],
  };
  show(<TractorReadingsCard driverDay={driverDay} />);

  await user.click(screen.getByRole('button', { name: 'Add Readings' }));
  await user.type(screen.getByRole('textbox', { name: 'Odometer' }), '1200');
  await pickOption(user, 'State', 'Illinois');
  await user.clear(screen.getByLabelText('Read at: time'));
  await user.type(screen.getByLabelText('Read at: time'), `${typed}{Tab}`);
  await user.click(screen.getByRole('button', { name: 'Save' }));

  const reading = () => demo.db.all(ODOMETER).at(-1);
  await waitFor(() => expect(reading()?.number('value')).toBe(1200));
  expect(`${reading()?.text('reading-on')} ${reading()?.text('reading-time')}`).toBe(`2026-06-${time}`);
});

test('where no unit has a usual abbreviation, the driver chooses among all of them', async () => {
  const { store, show, user, demo } = await startPiece({
    prepare({ db }) {
      for (const unit of db.all('unit-of-measures')) unit.set({ abbreviation: null });
    },
  });
  const day = demo.db.all('trucker-shift-sets').find((each) => each.one('tractor'));
  const driverDay = await store.find('trucker-shift-set', day?.id ?? '', { include: 'tractor,driver' });
  show(<TractorReadingsCard driverDay={driverDay} />);

  await user.click(screen.getByRole('button', { name: 'Add Readings' }));
  await pickOption(user, 'Odometer unit', 'Miles');
});

test("the report counts liters as gallons, and only the trucker's tractors on the day in the address", async () => {
  await startApp({
    at: '/browse/branches/1/truckers/1/monitor/tractor-readings?startOn=2020-03-02',
    prepare({ db }) {
      for (const [trucker, unit, time] of [
        [1, 'Liters', '07:00'],
        [1, 'Gallons', '07:01'],
        [2, 'Gallons', '07:02'],
      ] as const) {
        db.add(FUEL, {
          tractor: db.get('truckers', trucker).many('tractors')[0],
          'unit-of-measure': db.where('unit-of-measures', { name: unit })[0],
          'reading-on': '2020-03-02',
          'reading-time': time,
          value: 10,
        });
      }
    },
  });

  expect(await screen.findByText('12.64')).toBeVisible();
});

test('the fuel of the days chosen before never stands under days that cannot be loaded', async () => {
  const { demo, show } = await startPiece({ as: 'planner' });
  const { db } = demo;
  db.add(FUEL, {
    tractor: db.get('truckers', 1).many('tractors')[0],
    'unit-of-measure': db.where('unit-of-measures', { name: 'Gallons' })[0],
    'reading-on': '2020-03-02',
    'reading-time': '07:00',
    value: 77.7,
  });
  const reportOf = (day: string) => <ReadingsReport period={{ startOn: day, endOn: day }} truckerId="1" />;
  const { rerender } = show(reportOf('2020-03-02'));
  await screen.findByText('77.7');

  demo.faults.add({ path: `/v1/${FUEL}`, status: 500 });
  rerender(reportOf('2020-03-03'));
  await screen.findByRole('button', { name: 'Try again' });
  expect(screen.queryByText('77.7')).toBeNull();
});
