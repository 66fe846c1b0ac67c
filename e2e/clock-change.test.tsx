// A night's work on the weekend when the clocks go back, through the hands of all who work on it. Each has a device elsewhere.
import { ServerFetch } from '@data/server/server-fetch';
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { seededCompany } from '@testing/seeded-company';
import { type AppOptions, startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, onTestFinished, test, vi } from 'vitest';

/** Ten in the morning at the job site, which is in Chicago. */
const FRIDAY = new Date('2026-10-30T15:00:00Z');
const CUSTOMER = '/browse/branches/1/customers/1';
const JOB = 'Depot Lane';

const anElement = (element: HTMLElement | undefined) => element ?? document.body;

test(
  'a night shift over the change of the clocks is planned, dispatched, worked and billed by the clock of its site',
  { timeout: 300_000 },
  async () => {
    const company = seededCompany(FRIDAY);
    const { demo, clock } = await startServices({ as: null, now: FRIDAY, company });
    const { db } = demo;
    onTestFinished(() => void vi.unstubAllEnvs());

    const waitUntil = (instant: string) => clock.advance(Date.parse(instant) - clock.now().getTime());

    async function signIn(as: AppOptions['as'], device: string, at: string) {
      cleanup();
      vi.stubEnv('TZ', device);
      const { user, visit } = await startApp({
        as,
        at,
        company,
        now: clock.now(),
        provide: (app) =>
          app.provide(ServerFetch, () => Object.assign(new ServerFetch(app), { fetch: demo.fetch })),
      });

      /** The last of that name: a dialog's buttons follow those of its page. */
      const press = async (name: string | RegExp, role = 'button') =>
        user.click(anElement((await screen.findAllByRole(role, { name })).at(-1)));
      const confirm = async (name: string) => {
        await press(name);
        await screen.findByRole('dialog');
        await press(name);
      };
      const type = async (name: string, text: string) => {
        const field = anElement((await screen.findAllByRole('textbox', { name })).at(-1));
        await user.clear(field);
        await user.type(field, `${text}{Tab}`);
      };
      return { user, visit, press, confirm, type };
    }

    const planner = await signIn(
      'planner',
      'America/Los_Angeles',
      `${CUSTOMER}/job-production-plans/new?startOn=2026-10-31`,
    );
    await planner.type('Job name', JOB);
    await pickOption(planner.user, 'Job site', /^Orchard Street/);
    await planner.type('Start time', '8:00 PM');
    await planner.type('Number of shifts', '1');
    await planner.press('Create Plan');
    await waitFor(() => expect(db.where('job-production-plans', { 'job-name': JOB })).toHaveLength(1));
    const [plan] = db.where('job-production-plans', { 'job-name': JOB });
    await planner.visit(`${CUSTOMER}/job-production-plans/${plan?.id}`);
    for (const name of ['Submit', 'Submit Plan', 'Approve', 'Approve Plan']) await planner.press(name);
    await waitFor(() => expect(plan?.text('status')).toBe('approved'));

    const dispatcher = await signIn('operations', 'America/New_York', '/browse/branches/1/lineups');
    const [, saturdayNight] = await screen.findAllByRole('link', { name: 'Night' });
    await dispatcher.user.click(anElement(saturdayNight));
    await dispatcher.press(new RegExp(`^Select ${JOB}`), 'checkbox');
    await dispatcher.press('Add to Lineup');
    await dispatcher.user.type(await screen.findByRole('searchbox', { name: 'Job name or number' }), JOB);
    await waitFor(() => expect(screen.getAllByRole('list', { name: 'Shifts' })).toHaveLength(1));
    await dispatcher.press('Assign');
    await pickOption(dispatcher.user, 'Trucker', 'Maldonado Trucking');
    await dispatcher.press('Assign');
    await dispatcher.press(/^Dispatch 1 shift/);
    await screen.findByText('Offered');

    const shift = plan?.one('job-schedule-shifts.offered-broker-tender-job-schedule-shifts');
    const trucker = await signIn(
      'trucker',
      'America/Denver',
      `/browse/branches/1/truckers/1/tenders/${shift?.one('tender')?.id}`,
    );
    await trucker.confirm('Accept Tender');
    await trucker.press(/Sat, Oct 31, 8:00 PM/, 'link');
    await trucker.press('Choose driver', 'link');
    const drivers = within(await screen.findByRole('list', { name: 'drivers' }));
    await trucker.user.click(anElement(drivers.getAllByRole('button')[0]));
    await trucker.press('Update');
    await waitFor(() => expect(shift?.one('seller-operations-contact')).toBeDefined());

    waitUntil('2026-11-01T00:45:00Z');
    const address = shift?.one('seller-operations-contact')?.text('email-address') as `${string}@${string}`;
    const driver = await signIn(address, 'America/New_York', '/now');
    await driver.confirm('Check In');
    await waitFor(() => expect(shift?.one('ready-to-work')).toBeDefined());

    // 4:05 AM, an hour later than eight hours after the start.
    waitUntil('2026-11-01T10:05:00Z');
    const tired = await signIn(address, 'America/New_York', '/now');
    await tired.press('Check Out');
    await tired.press('Enter Another Start');
    await tired.type('Start: time', '8:00 PM');
    await tired.type('End: time', '4:00 AM');
    await tired.press('Create');
    await tired.press('Submit Time Card');
    const card = () => shift?.one('time-cards');
    await waitFor(() => expect(card()?.text('status')).toBe('submitted'));

    waitUntil('2026-11-02T15:00:00Z');
    const biller = await signIn(
      'planner',
      'America/Los_Angeles',
      `${CUSTOMER}/shifts/${shift?.id}/time-cards/${card()?.id}`,
    );
    await biller.press('Approve');
    await waitFor(() => expect(card()?.text('status')).toBe('approved'));
    expect(screen.getByRole('main')).toHaveTextContent(/Start8:00 PM CDTEndSun 4:00 AM CST.*Total9h, 0min/);

    await biller.visit('/browse/branches/1/invoices/generation');
    await biller.press('Generate Invoices');
    await screen.findByText('Processing');
    demo.finishWork();
    await waitFor(() => expect(card()?.many('invoices')).toHaveLength(2));
  },
);
