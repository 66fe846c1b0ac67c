import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('another kind of site at one end clears both', async () => {
  const { store } = await startServices();
  const [origin, destination] = [await store.find('job-site', '1'), await store.find('material-site', '1')];
  const trip = store.create('trip', { origin, destination });

  trip.originType = 'job-site';
  expect([trip.jobSite, trip.materialSite]).toEqual([origin, destination]);

  trip.originType = 'material-site';
  expect([trip.origin, trip.destination, trip.originType]).toEqual([null, null, 'material-site']);
});

test.each([
  { startsAt: 'material-site', originType: null, origins: [], destinations: [] },
  {
    startsAt: 'material-site',
    originType: 'material-site',
    origins: ['material-site'],
    destinations: ['job-site'],
  },
  { startsAt: 'material-site', originType: 'job-site', origins: ['job-site'], destinations: ['job-site'] },
  {
    startsAt: 'job-site',
    originType: 'material-site',
    origins: ['job-site'],
    destinations: ['material-site'],
  },
] as const)(
  'a shift from a $startsAt offers a trip from a $originType its sites',
  async ({ startsAt, originType, ...expected }) => {
    const { store } = await startServices();
    const [jobSite, materialSite] = [
      await store.find('job-site', '1'),
      await store.find('material-site', '1'),
    ];
    const jobScheduleShift = store.create('job-schedule-shift', {
      job: store.create('job', { materialSites: [materialSite] }),
      jobSite,
      startSite: startsAt === 'job-site' ? jobSite : materialSite,
    });
    const trip = store.create('trip', {
      tenderJobScheduleShift: store.create('tender-job-schedule-shift', { jobScheduleShift }),
    });
    trip.originType = originType;

    const { origins, destinations } = await trip.siteChoicesTask.perform();

    expect({
      origins: origins.map((site) => site.modelName),
      destinations: destinations.map((site) => site.modelName),
    }).toEqual(expected);
  },
);
