/*
 * Drives a real outbox against a simulated shell and adds up the text it stores. Mocked timers let
 * hours of positions pass in moments. One running total serves the whole bench, so the phases must
 * keep their order: an hour, the rest of the positions, then the delivery.
 */
import { mock } from 'node:test';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { PositionOutbox } from '@platform/geolocation/position-outbox';
import { provideStandIns } from '@platform/provide-stand-ins';
import { SimulatedShell } from '@platform/shell/simulated/simulated-shell';
import type { Figure } from './runner/figure';

const POSITIONS_AN_HOUR = 1600;
const MOST_POSITIONS = 5000;
const MEGABYTE = 1e6;

/**
 * Lets pending promises finish. It uses setImmediate, which stays real while setTimeout is mocked.
 */
const settled = () => new Promise(setImmediate);

/** Measures how much a phone writes to its storage without a signal, and then while it sends what it had stored. */
export async function measure(): Promise<Figure[]> {
  const shell = new SimulatedShell();
  const { preferences } = shell;
  const app = new App();
  provideStandIns(app, { shell });

  let written = 0;
  const store = preferences.set.bind(preferences);
  // Counts characters of the values, without their keys, and then stores them as before.
  preferences.set = (key, text) => {
    written += text.length;
    return store(key, text);
  };

  const outbox = new PositionOutbox(new Owner(app), shell);
  mock.timers.enable({ apis: ['setTimeout'] });

  async function drive(count: number) {
    for (let index = 0; index < count; index++) {
      outbox.add({
        latitude: 41.878113,
        longitude: -87.629799,
        accuracy: 4.8,
        speed: 13.4,
        bearing: 271.5,
        time: 1_780_000_000_000 + outbox.count,
      });
      // 1,600 positions an hour are 2,250 ms apart.
      mock.timers.tick(3_600_000 / POSITIONS_AN_HOUR);
      await settled();
    }
    // The total since the start, not the share of this drive.
    return written / MEGABYTE;
  }

  const hour = await drive(POSITIONS_AN_HOUR);
  // Adds the other 3,400 positions, which makes 5,000 in the outbox's history.
  const day = await drive(MOST_POSITIONS - POSITIONS_AN_HOUR);
  // From here on, requests are answered with success, so the delivery can proceed.
  shell.respond = async () => new Response(null, { status: 201 });
  await outbox.deliver(() => ({ url: 'https://server.test/positions', headers: {} }));
  // Takes off what was written before the delivery: 9 MB in total after 8 MB would give 1.
  const delivery = written / MEGABYTE - day;

  mock.timers.reset();
  app.destroy();

  return [
    { name: 'Stored in an hour without signal', value: hour, budget: 10, unit: 'MB' },
    {
      name: `Stored while ${MOST_POSITIONS} positions are delivered`,
      value: delivery,
      budget: 2,
      unit: 'MB',
    },
  ];
}
