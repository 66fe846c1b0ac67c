import { spawn } from '@core/tasks/spawn';
import { startServices } from '@testing/start-services';
import { assert, expect, test } from 'vitest';
import { sitesForTrip } from './sites-for-trip';

test("a trip begins or ends at its job's site or at one of its plants", async () => {
  const { app, store } = await startServices();
  const [shift] = await store.query('tender-job-schedule-shift', {
    filter: { tender_type: 'BrokerTender' },
    include: 'job-schedule-shift.job.material-sites,job-schedule-shift.job-site',
  });
  assert(shift?.job && shift.jobSite);
  const trip = store.create('trip', { tenderJobScheduleShift: shift });
  const sitesOf = (end: 'origin' | 'destination') => spawn({ app }, () => sitesForTrip(trip, end));

  expect(await sitesOf('origin')).toEqual([]);

  trip.originType = 'material-site';
  trip.destinationType = 'job-site';
  expect(await sitesOf('origin')).toEqual(shift.job.materialSites);
  expect(await sitesOf('destination')).toEqual([shift.jobSite]);
});
