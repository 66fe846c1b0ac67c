import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { tonsOfTickets } from '@demo/domains/tickets/tickets';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { Uploads } from '@features/record-controls/attachments/uploads';
import { formatInZone } from '@lib/dates/format-in-zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { act, screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { CHICAGO, DENVER } from '@testing/zones';
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { HaulRoute } from './haul-route';
import { loadFormShift } from './load-ticket-form';
import { MaterialTransactionForm } from './material-transaction-form';
import { EditTicketDialog, NewTicketDialog } from './ticket-dialogs';
import { TicketSalesCustomer } from './ticket-sales-customer';
import { tonsLimit } from './tons-limit';
import { TruckWeights } from './truck-weights';

const button = (name: string) => screen.findByRole('button', { name });
const writesOf = ({ requests }: { requests: readonly { method: string }[] }) =>
  requests.filter(({ method }) => method !== 'GET');

async function startNewTicket({ needsPhoto = false, shiftStart = '', failing = '' } = {}) {
  const piece = await startPiece({ as: 'driver' });
  const { db } = piece.demo;
  const afterSave = vi.fn<(id: string) => void>();

  // Without the driver's position, the form proposes no material.
  for (const estimate of db.all('user-location-estimates')) estimate.remove();
  if (needsPhoto)
    for (const site of livePlanOf(db).many('job-production-plan-material-sites'))
      site.set({ 'default-ticket-maker': 'material_site', 'user-ticket-maker-material-type-ids': [] });

  if (shiftStart)
    liveShiftOf(db)
      .one('job-schedule-shift')
      ?.set({ 'start-at': db.calendar.at(-1, shiftStart) });

  if (failing) piece.demo.faults.add({ path: failing, status: 500 });

  const material = addLiveTicket(db, 'accepted').one('material-type')?.text('display-name') ?? '';
  piece.show(<NewTicketDialog shiftId={liveShiftOf(db).id} afterSave={afterSave} onClose={() => {}} />);
  await button('Submit Ticket');
  await pickOption(piece.user, /Material type/, new RegExp(`^${material}`));

  return {
    ...piece,
    db,
    afterSave,
    saved: () => db.get('material-transactions', afterSave.mock.calls[0]?.[0] ?? ''),
  };
}

it.each([
  [
    { shiftMax: 20, planPerCycle: 25, planMax: null },
    38,
    'Upper limit set at 38 tons, based on 25 tons from job production plan average tons per cycle.',
  ],
  [
    { shiftMax: 25, planPerCycle: 25, planMax: 10 },
    38,
    'Upper limit set at 38 tons, based on 25 tons from shift maximum tons.',
  ],
  [{ shiftMax: 0, planPerCycle: null, planMax: null }, 80, 'Using a default upper limit of 80 tons'],
])('limits the tons of %j', (usual, limit, message) => {
  expect(tonsLimit(usual)).toEqual({ limit, message });
});

it('tells a driver why there is no material to choose, and who can add one', async () => {
  const { demo, show, user } = await startPiece({ as: 'driver' });
  for (const material of livePlanOf(demo.db).many('job-production-plan-material-types')) material.remove();

  show(<NewTicketDialog shiftId={liveShiftOf(demo.db).id} afterSave={() => {}} onClose={() => {}} />);
  await user.click(await screen.findByRole('combobox', { name: /Material type/ }));

  await screen.findByText('The plan has no materials yet. Its planner can add them.');
});

it('tells two materials of the same name apart by their plants', async () => {
  const { demo, show, user } = await startPiece({ as: 'driver' });
  const [material] = livePlanOf(demo.db).many('job-production-plan-material-types');
  const supplier = demo.db.add('material-suppliers', { name: 'Elm Stone', broker: 1 });
  demo.db.add('job-production-plan-material-types', {
    'job-production-plan': livePlanOf(demo.db),
    'material-site': demo.db.add('material-sites', { name: 'Elm Quarry', 'material-supplier': supplier }),
    'material-type': demo.db.add('material-types', {
      'display-name': material?.one('material-type')?.text('display-name'),
      'material-supplier': supplier,
    }),
  });

  show(<NewTicketDialog shiftId={liveShiftOf(demo.db).id} afterSave={() => {}} onClose={() => {}} />);
  await user.click(await screen.findByRole('combobox', { name: /Material type/ }));

  const name = material?.one('material-type')?.text('display-name') ?? '';
  await screen.findByRole('option', { name: `${name} ${material?.one('material-site')?.text('name')}` });
  expect(screen.getByRole('option', { name: `${name} Elm Quarry` })).toBeVisible();
});

describe('a new ticket', () => {
  it('sends nothing for a bad quantity, and makes no twin after a refused step', async () => {
    const { user, demo, db, afterSave, saved } = await startNewTicket();
    const before = { tickets: db.all('material-transactions').length, writes: writesOf(demo).length };

    for (const text of ['abc', '-1', '500']) {
      await user.clear(screen.getByLabelText(/^Quantity/));
      await user.type(screen.getByLabelText(/^Quantity/), text);
      await user.click(await button('Submit Ticket'));
      await screen.findAllByText(text === 'abc' ? /Enter a number/ : /Quantity needs to be between 0.01 and/);
    }
    expect(writesOf(demo)).toHaveLength(before.writes);

    demo.faults.add({
      method: 'POST',
      path: '/v1/material-unit-of-measure-quantities',
      status: 422,
      detail: 'Not now',
      times: 1,
    });
    await user.clear(screen.getByLabelText(/^Quantity/));
    await user.type(screen.getByLabelText(/^Quantity/), '21.5{Enter}');
    await screen.findByText('Not now');
    await user.click(await button('Submit Ticket'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());

    expect(db.all('material-transactions')).toHaveLength(before.tickets + 1);
    expect([saved().text('status'), tonsOfTickets([saved()])]).toEqual(['submitted', 21.5]);
    expect(saved().one('source')?.reference).toBe('User|5');
    expect(saved().one('tender-job-schedule-shift')).toBe(liveShiftOf(db));
    expect([saved().one('trip.origin')?.type, saved().one('trip.destination')?.type]).toEqual([
      'material-sites',
      'job-sites',
    ]);
  });

  it('takes the time at which "Now" is pressed, although the form has been open for a while', async () => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    onTestFinished(() => void vi.useRealTimers());
    const { user, clock } = await startNewTicket();

    clock.advance(20 * 60_000);
    act(() => void vi.advanceTimersByTime(60_000));
    await user.click(screen.getByRole('radio', { name: 'Now' }));

    expect(screen.getByLabelText('Loaded at: time')).toHaveValue(formatInZone(clock.now(), 'hh:mm', CHICAGO));
  });

  it('needs a number where the site makes tickets, and a photo to be submitted', async () => {
    const { user, afterSave, saved } = await startNewTicket({ needsPhoto: true });

    await user.type(screen.getByLabelText(/^Quantity/), '20{Enter}');
    await screen.findAllByText('Ticket number with attachment is required');
    await user.type(screen.getByLabelText(/^Ticket number/), '991{Enter}');
    await screen.findByText(/Add a photo of the paper ticket/);

    await user.click(await button('Save Draft'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect(saved().text('status')).toBe('editing');
  });

  it('warns of a number that another load of the shift has, and can be saved with it', async () => {
    const { user, db, afterSave, saved } = await startNewTicket();
    const number = db.all('material-transactions').at(-1)?.text('ticket-number') ?? '';

    await user.type(screen.getByLabelText(/^Quantity/), '20');
    await user.type(screen.getByLabelText(/^Ticket number/), number);
    await screen.findByText('Another load of this shift has this ticket number');

    await user.click(await button('Submit Ticket'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect(saved().text('ticket-number')).toBe(number);
  });

  it("is entered while the shift's other tickets cannot be read, and says so", async () => {
    const { user, afterSave } = await startNewTicket({ failing: 'filter[tender_job_schedule_shift]' });
    await screen.findByText(/other tickets could not be loaded/);

    await user.type(screen.getByLabelText(/^Quantity/), '20{Enter}');
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
  });

  it('is refused for a load that is still to come', async () => {
    const { user, afterSave } = await startNewTicket();

    await user.type(screen.getByLabelText(/^Quantity/), '20');
    await user.clear(screen.getByLabelText('Loaded at: date'));
    await user.type(screen.getByLabelText('Loaded at: date'), '6/11{Tab}');
    await user.click(await button('Submit Ticket'));

    await screen.findAllByText(/This time is still to come/);
    expect(afterSave).not.toHaveBeenCalled();
  });

  it('falls on the day of its shift when it is written up on the next', async () => {
    const { user, db, afterSave, saved } = await startNewTicket({ shiftStart: '17:00' });

    await user.clear(screen.getByLabelText('Loaded at: time'));
    await user.keyboard('5:30{Tab}');
    await user.type(screen.getByLabelText(/^Quantity/), '20');
    await user.click(await button('Submit Ticket'));

    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect(saved().text('transaction-at')).toBe(db.calendar.at(-1, '17:30'));
  });

  it('has its host show the draft that a refused submission has left', async () => {
    const { user, demo, afterSave, saved } = await startNewTicket();
    demo.faults.add({
      path: '/v1/material-transaction-submissions',
      status: 422,
      detail: 'The plan is closed',
    });

    await user.type(screen.getByLabelText(/^Quantity/), '20{Enter}');
    await screen.findByText('The plan is closed');
    await user.click(await button('Cancel'));

    expect(saved().text('status')).toBe('editing');
    expect(afterSave).toHaveBeenCalledOnce();
  });

  it('leaves no empty trip behind when the ticket is refused', async () => {
    const { user, demo, db } = await startNewTicket();
    const trips = db.all('trips').length;
    demo.faults.add({
      method: 'POST',
      path: '/v1/material-transactions',
      status: 422,
      detail: 'No more loads',
    });

    await user.type(screen.getByLabelText(/^Quantity/), '20{Enter}');
    await screen.findByText('No more loads');
    expect(db.all('trips')).toHaveLength(trips);
  });
});

describe('proposing sites', () => {
  it.each([
    ['supply-material-types', ['material-site', 'job-site']],
    ['dump-material-types', ['job-site', 'material-site']],
  ])('follows the %s of the only site, even when it has the id of the job site', async (role, ends) => {
    const {
      app,
      demo: { db },
    } = await startPiece();
    const plan = livePlanOf(db);
    const pair = plan.one('job-production-plan-material-types');
    const material = pair?.one('material-type');
    const site = db.get('material-sites', plan.one('job-site')?.id ?? '');
    pair?.set({
      'material-site': site.set({
        'supply-material-types': [],
        'dump-material-types': [],
        [role]: [material],
      }),
    });

    const route = new HaulRoute(await loadFormShift(app, liveShiftOf(db).id), []);
    route.setMaterialType(route.materialTypes.find(({ id }) => id === material?.id) ?? null);

    expect(route.origins).toHaveLength(2);
    expect([route.origin, route.destination].map((end) => end?.recordSchema.resource)).toEqual(ends);
    expect(
      route.materialTypeNear([site.number('address-longitude'), site.number('address-latitude')])?.id,
    ).toBe(material?.id);
  });
});

it('takes the time of a ticket without a shift on the clock on which it is shown, not on that of the open pages', async () => {
  const { app, demo, store } = await startPiece({ as: 'planner' });
  demo.db.get('brokers', 1).set({ 'default-time-zone-id': DENVER });
  app.use(NavHierarchy).branch = await store.find('broker', '1');
  const ticket = await store.find(
    'material-transaction.forms.material-transaction',
    demo.db.add('material-transactions', {}).id,
  );
  const form = new MaterialTransactionForm(app, {
    ticket,
    shift: null,
    earlierTickets: [],
    units: [],
    uploads: new Uploads(app, {}),
  });

  expect(form.timeZoneId).toBe(CHICAGO);
});

it('asks where the driver was for each new time, until the user has chosen a part of the route', async () => {
  const { app, demo } = await startPiece({ as: 'driver' });
  const shift = await loadFormShift(app, liveShiftOf(demo.db).id);
  const form = new MaterialTransactionForm(app, {
    shift,
    units: [],
    earlierTickets: [],
    uploads: new Uploads(app, {}),
  });
  const asked = () =>
    demo.requests.filter(({ address }) => address.startsWith('/v1/user-location-estimates')).length;
  const changeTime = async () => {
    form.setTransactionAt(new Date());
    await vi.advanceTimersByTimeAsync(500);
  };
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });

  await changeTime();
  expect(asked()).toBe(1);

  form.origin = form.route.origins[0] ?? null;
  await changeTime();
  expect(asked()).toBe(1);
});

describe('editing', () => {
  it('corrects a net weight with the weights that it follows from, but not one that was typed', () => {
    const correctedNet = (netWeightLbs: number) => {
      const saved = { grossWeightLbs: 50_000, tareWeightLbs: 30_000, maxGvmWeightLbs: null };
      const weights = new TruckWeights({ ...saved, netWeightLbs });
      weights.grossWeightQuantity = 55_000;

      return weights.inPounds.netWeightLbs;
    };

    expect([20_000, 19_500].map(correctedNet)).toEqual([25_000, 19_500]);
  });

  it('saves a change of the weights alone, in pounds, and nothing else', async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'submitted', { source: 'User|5' });
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Truck weights'));
    await user.click(screen.getByRole('radio', { name: 'Tons' }));
    await user.type(screen.getByLabelText('Max GVM'), '40');
    const before = writesOf(demo).length;
    await user.click(await button('Update'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());

    expect(writesOf(demo)).toHaveLength(before + 1);
    expect(ticket.number('max-gvm-weight-lbs')).toBe(80_000);
    expect(ticket.number('net-weight-lbs')).toBe(40_000);
  });

  it('corrects a further quantity, which can be in any unit but those of money', async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const unitOf = (name: string) => demo.db.where('unit-of-measures', { name })[0];
    const ticket = addLiveTicket(demo.db, 'editing', { source: 'User|5' });
    const loads = demo.db.add('material-unit-of-measure-quantities', {
      'material-transaction': ticket,
      'unit-of-measure': unitOf('Load'),
      quantity: 0,
    });
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.clear(await screen.findByLabelText(/^Further quantity/));
    await user.type(screen.getByLabelText(/^Further quantity/), '-1');
    await user.click(await button('Save Draft'));
    expect(screen.getByLabelText(/^Further quantity/)).toBeInvalid();
    await user.clear(screen.getByLabelText(/^Further quantity/));
    await user.type(screen.getByLabelText(/^Further quantity/), '2');
    await user.click(screen.getByRole('combobox', { name: /^Its unit of measure/ }));
    expect(screen.queryByRole('option', { name: 'Cost' })).toBeNull();
    await user.click(await screen.findByRole('option', { name: 'Hour' }));
    await user.click(await button('Save Draft'));

    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect([loads.number('quantity'), loads.one('unit-of-measure'), tonsOfTickets([ticket])]).toEqual([
      2,
      unitOf('Hour'),
      20,
    ]);
  });

  it.each([
    ['18:00', -1, '23:50', '12:10', 0, '00:10'],
    ['18:00', 0, '00:10', '11:50', -1, '23:50'],
    ['07:00', -1, '18:10', '12:30', -1, '12:30'],
  ])(
    'of a truck that began at %s, moves a load from day %i, %s, by "%s" to day %i, %s',
    async (startAt, day, time, typed, newDay, newTime) => {
      const { user, demo, show } = await startPiece({ as: 'planner' });
      const { calendar } = demo.db;
      const shift = liveShiftOf(demo.db).one('job-schedule-shift');
      shift?.set({ 'start-at': calendar.at(-1, startAt) });
      const ticket = addLiveTicket(demo.db, 'submitted', {
        source: 'User|5',
        'transaction-at': calendar.at(day, time),
      });
      const afterSave = vi.fn<() => void>();
      show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

      await user.clear(await screen.findByLabelText('Loaded at: time'));
      await user.keyboard(`${typed}{Enter}`);
      await waitFor(() => expect(afterSave).toHaveBeenCalled());
      expect(Date.parse(ticket.text('transaction-at'))).toBe(Date.parse(calendar.at(newDay, newTime)));
    },
  );

  it('says why a ticket was sent back, and can be corrected while that is not known', async () => {
    const { demo, show } = await startPiece({ as: 'driver' });
    const ticket = addLiveTicket(demo.db, 'rejected', { source: 'User|5' });
    ticket.one('material-transaction-status-changes')?.set({ comment: 'Too dark to read', 'changed-by': 2 });
    const open = () =>
      show(<EditTicketDialog ticketId={ticket.id} afterSave={() => {}} onClose={() => {}} />);

    const { unmount } = open();
    await screen.findByText(`Rejected by ${demo.db.get('users', 2).text('name')}`);
    await screen.findByText('Too dark to read');
    unmount();

    demo.faults.add({ path: 'material-transaction-status-changes', status: 500 });
    open();
    await screen.findByText('The reason is not known.');
    await button('Submit Ticket');
  });

  it("lets drivers delete a draft of their own, but nobody else's", async () => {
    const { user, app, demo, show } = await startPiece({ as: 'driver' });
    const { userId } = app.use(SessionUser);
    const [own, other] = [userId, '2'].map((id) =>
      addLiveTicket(demo.db, 'editing', { source: `User|${id}` }),
    );
    const trip = own?.one('trip');
    const afterDelete = vi.fn<() => void>();
    const open = (ticketId = '') =>
      show(<EditTicketDialog {...{ ticketId, afterDelete }} afterSave={() => {}} onClose={() => {}} />);

    const { unmount } = open(other?.id);
    await button('Save Draft');
    expect(screen.queryByRole('button', { name: 'Delete Draft' })).toBeNull();
    unmount();

    open(own?.id);
    await user.click(await button('Delete Draft'));
    await user.click(await button('Delete'));
    await waitFor(() => expect(afterDelete).toHaveBeenCalled());
    expect(demo.db.all('material-transactions')).not.toContain(own);
    expect(demo.db.all('trips')).not.toContain(trip);
  });

  it('keeps a draft that was submitted meanwhile, on another device', async () => {
    const { user, app, demo, show } = await startPiece({ as: 'driver' });
    const draft = addLiveTicket(demo.db, 'editing', { source: `User|${app.use(SessionUser).userId}` });
    const afterDelete = vi.fn<() => void>();
    show(
      <EditTicketDialog ticketId={draft.id} {...{ afterDelete }} afterSave={() => {}} onClose={() => {}} />,
    );
    await user.click(await button('Delete Draft'));
    draft.set({ status: 'submitted' });
    await user.click(await button('Delete'));

    await waitFor(() => expect(afterDelete).toHaveBeenCalled());
    expect(demo.db.all('material-transactions')).toContain(draft);
    await screen.findByText('The ticket is now submitted. Nothing was changed.');
  });

  it.each([
    ['submitted', 'Update'],
    ['rejected', 'Submit Ticket'],
  ])('keeps the weight of a %s ticket that the office has accepted meanwhile', async (status, submit) => {
    const { user, demo, show } = await startPiece({ as: 'driver' });
    const ticket = addLiveTicket(demo.db, status, { source: 'User|5' });
    const quantity = ticket.one('material-unit-of-measure-quantities');
    show(<EditTicketDialog ticketId={ticket.id} afterSave={() => {}} onClose={() => {}} />);
    const input = await screen.findByRole('textbox', { name: 'Quantity' });
    await user.clear(input);
    await user.type(input, '21.6');
    ticket.set({ status: 'accepted' });

    await user.click(await button(submit));
    await screen.findByText(/^The office has accepted this ticket/);
    expect(quantity?.number('quantity')).toBe(20);
  });

  it("puts a supplier's ticket on the shift of a truck, although the user types the number of the customer's shift", async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'unmatched');
    const shift = liveShiftOf(demo.db, 1);
    const customers = shift.one('job-schedule-shift.accepted-customer-tender-job-schedule-shift');
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Find a shift by its number'));
    await user.type(screen.getByLabelText('Shift number'), customers?.id ?? '');
    await user.click(await button('Find'));
    await screen.findByText(new RegExp(shift.one('seller-operations-contact')?.text('name') ?? ''));
    await pickOption(
      user,
      /Destination/,
      new RegExp(livePlanOf(demo.db).one('job-site')?.text('name') ?? ''),
    );
    await user.click(await button('Update'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());

    expect(ticket.one('tender-job-schedule-shift')).toBe(shift);
    expect(ticket.one('trip.destination')?.type).toBe('job-sites');
  });

  it('puts a load on the truck that hauled it, although another trucker has taken over its shift', async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const { db } = demo;
    const ticket = addLiveTicket(db, 'unmatched');
    const shift = liveShiftOf(db, 1);
    const tender = shift.one('tender');
    db.add('tender-job-schedule-shifts', {
      'job-schedule-shift': shift.one('job-schedule-shift'),
      tender: db.add('broker-tenders', {
        job: tender?.one('job'),
        buyer: tender?.one('buyer'),
        seller: 'Trucker|2',
        status: 'accepted',
      }),
    });
    shift.set({ 'cancelled-at': db.calendar.now });
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Find a shift by its number'));
    await user.type(screen.getByLabelText('Shift number'), `${shift.id}{Enter}`);
    await screen.findByText(new RegExp(shift.one('seller-operations-contact')?.text('name') ?? ''));
    await user.click(await button('Update'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect(ticket.one('tender-job-schedule-shift')).toBe(shift);
  });

  it("takes a supplier's ticket that moves to another job to the site of that job", async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'accepted');
    const [plant, jobSite] = [ticket.one('trip.origin'), ticket.one('trip.destination')];
    const shift = demo.db
      .all('job-schedule-shifts')
      .filter((each) => each.one('job-site') !== jobSite)
      .flatMap((each) => each.many('accepted-broker-tender-job-schedule-shift'))[0];
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Find a shift by its number'));
    await user.type(screen.getByLabelText('Shift number'), shift?.id ?? '');
    await user.click(await button('Find'));
    await user.click(await button('Update'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());

    expect(ticket.one('tender-job-schedule-shift')).toBe(shift);
    expect(ticket.one('trip.origin')).toBe(plant);
    expect(ticket.one('trip.destination')).toBe(shift?.one('job-schedule-shift.job-site'));
  });

  it("turns a supplier's ticket round if the user picks its destination as the origin", async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'accepted');
    const [plant, jobSite] = [ticket.one('trip.origin'), ticket.one('trip.destination')];
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await pickOption(user, /^Origin/, new RegExp(jobSite?.text('name') ?? ''));
    expect(screen.getByRole('combobox', { name: /^Destination/ })).toHaveTextContent(
      plant?.text('name') ?? '',
    );
    await user.click(await button('Update'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());

    expect([ticket.one('trip.origin'), ticket.one('trip.destination')]).toEqual([jobSite, plant]);
  });

  it("rejects a supplier's ticket that is taken off its shift, and says so before", async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'accepted');
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Clear Shift'));
    await screen.findByText(/this ticket is rejected/);
    const path = `/v1/trips/${ticket.one('trip')?.id}`;
    demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'The shift is closed', times: 1 });
    await user.click(await button('Update'));
    await screen.findByText('The shift is closed');
    expect(ticket.text('status')).toBe('accepted');

    const rejections = { method: 'POST', path: '/v1/material-transaction-rejections' };
    demo.faults.add({ ...rejections, status: 422, detail: 'Busy', times: 1 });
    await user.click(await button('Update'));
    await screen.findByText('Busy');

    await user.click(await button('Update'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());

    expect(ticket.one('tender-job-schedule-shift')).toBeUndefined();
    expect(ticket.text('status')).toBe('rejected');
  });

  it('says that a rejected ticket does not count by getting a shift again', async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'rejected', { trip: null, 'tender-job-schedule-shift': null });
    show(<EditTicketDialog ticketId={ticket.id} afterSave={() => {}} onClose={() => {}} />);

    await user.click(await button('Find a shift by its number'));
    await user.type(screen.getByLabelText('Shift number'), liveShiftOf(demo.db, 1).id);
    expect(screen.queryByText(/stays rejected/)).toBeNull();
    await user.click(await button('Find'));

    await screen.findByText(/This ticket stays rejected/);
  });

  it.each(['off its shift', 'to another shift'])(
    'moves no other ticket of the same trip %s',
    async (where) => {
      const { user, demo, show } = await startPiece({ as: 'planner' });
      const ticket = addLiveTicket(demo.db, 'accepted');
      const other = addLiveTicket(demo.db, 'accepted', { trip: ticket.one('trip') });
      show(<EditTicketDialog ticketId={ticket.id} afterSave={() => {}} onClose={() => {}} />);

      if (where === 'off its shift') await user.click(await button('Clear Shift'));
      else {
        await user.click(await button('Find a shift by its number'));
        await user.type(screen.getByLabelText('Shift number'), liveShiftOf(demo.db, 1).id);
        await user.click(await button('Find'));
      }
      await user.click(await button('Update'));
      await screen.findByText(/Another ticket is on the same trip/);

      expect(other.one('tender-job-schedule-shift')).toBe(liveShiftOf(demo.db));
      expect(ticket.text('status')).toBe('accepted');
    },
  );

  it('waits with a save for the shift that is still being found', async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'unmatched');
    const shift = liveShiftOf(demo.db, 1);
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Find a shift by its number'));
    await user.type(screen.getByLabelText('Shift number'), shift.id);
    const release = demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });
    await user.click(await button('Find'));
    await user.click(await button('Update'));
    release();

    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect(ticket.one('tender-job-schedule-shift')).toBe(shift);
  });

  it('is not saved without the shift whose number was typed but not found', async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'unmatched');
    const shift = liveShiftOf(demo.db, 1);
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Find a shift by its number'));
    await user.type(screen.getByLabelText('Shift number'), shift.id);
    await user.click(await button('Update'));
    await screen.findAllByText(/Find this shift, or clear the field/);

    // Enter finds the shift, and only the next Enter saves.
    await user.type(screen.getByLabelText('Shift number'), '{Enter}');
    await screen.findByText(new RegExp(shift.one('seller-operations-contact')?.text('name') ?? ''));
    expect(afterSave).not.toHaveBeenCalled();
    await user.type(screen.getByLabelText('Shift number'), '{Enter}');
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect(ticket.one('tender-job-schedule-shift')).toBe(shift);
  });

  it('makes no trip for an imported ticket that stays without a shift', async () => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const ticket = addLiveTicket(demo.db, 'unmatched', { trip: null, 'tender-job-schedule-shift': null });
    const trips = demo.db.all('trips').length;
    const afterSave = vi.fn<() => void>();
    show(<EditTicketDialog ticketId={ticket.id} afterSave={afterSave} onClose={() => {}} />);

    await user.click(await button('Update'));
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect([demo.db.all('trips').length, ticket.one('trip')]).toEqual([trips, undefined]);
  });

  it('opens no form for a ticket without a source', async () => {
    const { demo, show } = await startPiece();
    show(
      <EditTicketDialog
        ticketId={addLiveTicket(demo.db, 'editing', { source: null }).id}
        afterSave={() => {}}
        onClose={() => {}}
      />,
    );

    await screen.findByText(/has no source/);
  });
});

it('takes a refused sales customer off the ticket', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const ticket = await store.find('material-transaction', addLiveTicket(demo.db, 'accepted').id);
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/material-transactions',
    status: 422,
    detail: 'Already billed',
  });
  show(<TicketSalesCustomer ticket={ticket} brokerId="1" />);

  await user.click(await button('Set Sales Customer'));
  await pickOption(user, 'Customer', demo.db.get('customers', 1).text('company-name'));

  await screen.findByText(/Already billed/);
  expect(ticket.salesCustomerId).toBeFalsy();
});
