import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { TenderShiftDetails } from './tender-shift-details';

test("a tender's shifts say who is missing, and take overtime hours but no negative ones", async () => {
  const { demo, store, show, user } = await startPiece({ as: 'planner' });
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(-30));
  const tender = await store.find('broker-tender', shift.one('tender')?.id ?? '');

  show(<TenderShiftDetails tender={tender} perspective="truckers" />);
  expect(await screen.findByText('1 not checked in')).toBeVisible();

  await user.click(screen.getByRole('button', { name: /More actions/ }));
  await user.click(screen.getByRole('menuitem', { name: 'Overtime' }));
  await user.type(screen.getByRole('textbox'), '-0.5{Enter}');
  expect(screen.getByRole('textbox')).toBeInvalid();

  await user.clear(screen.getByRole('textbox'));
  await user.type(screen.getByRole('textbox'), '8{Enter}');
  expect(await screen.findByText('Overtime after 8 hours')).toBeVisible();
  expect(shift.get('hours-after-which-overtime-applies')).toBe(8);
});

test('a shift is sent to another start site, which its row then names', async () => {
  const { demo, store, show, user } = await startPiece({ as: 'planner' });
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(90));
  const planned = shift.one('job-schedule-shift');
  const job = planned?.one('job');
  const site = job?.one('material-sites');
  planned?.set({ 'start-site': job?.one('job-site') });
  const tender = await store.find('broker-tender', shift.one('tender')?.id ?? '');

  show(<TenderShiftDetails tender={tender} perspective="customers" />);
  await user.click(await screen.findByRole('button', { name: /More actions/ }));
  await user.click(screen.getByRole('menuitem', { name: 'Change Start Site' }));
  await pickOption(user, /New start site/, new RegExp(`^${site?.text('name')}.*${site?.text('address')}`));
  await user.click(screen.getByRole('button', { name: 'Change' }));

  const [row] = await screen.findAllByRole('listitem');
  expect(await within(row as HTMLElement).findByText(site?.text('name') ?? '')).toBeVisible();
  expect(planned?.one('start-site')?.handle).toBe(site?.handle);
});

test('a trucker reads the instructions for the job with the offer, as the driver does in their day', async () => {
  const { demo, store, show } = await startPiece({ as: 'planner' });
  const { plan, shift } = addWorkingShift(demo.db, demo.db.calendar.minutesAfter(90));
  plan.one('zombie-job')?.set({ 'dispatch-instructions': 'Use the east gate.' });

  show(
    <TenderShiftDetails
      tender={await store.find('broker-tender', shift.one('tender')?.id ?? '')}
      perspective="truckers"
    />,
  );
  expect(await screen.findByText('Use the east gate.')).toBeVisible();
});
