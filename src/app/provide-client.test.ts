import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { provideClient } from './provide-client';

test('whoever changes a time is told what a colleague has made of it, by the clock of its site', async () => {
  const { store, demo, clock } = await startServices({
    provide: (app) => provideClient(app, { address: '/' }),
  });
  const shift = await store.find('job-schedule-shift', '1');
  demo.db.get('job-schedule-shifts', 1).set({ 'start-at': '2030-05-15T12:00:00Z' });
  clock.advance(60_000);

  shift.startAt = new Date('2030-05-15T13:00:00Z');
  await expect(shift.save()).rejects.toThrow('“Wed, May 15, 7:00 AM CDT”');
});
