import { ServerFetch } from '@data/server/server-fetch';
import type { Row } from '@demo/database/row';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { Internet, type NetworkState } from '@platform/network/internet';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { BrowserStorage } from '@platform/storage/browser-storage';
import { PageUser } from '@session/user/page-user';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { startSession } from '@testing/start-session';
import { expect, it, onTestFinished, vi } from 'vitest';
import { InspectionsManager } from './inspections-manager';
import { RejectionReasonDialog } from './rejection-reason-dialog';
import { loadInspections } from './staged-work';
import { TicketInspection } from './ticket-inspection';

const REJECTIONS = '/v1/material-transaction-inspection-rejections';
const button = (name: string) => screen.findByRole('button', { name });
const rejectedOf = (ticket: Row) =>
  ticket.many('material-transaction-inspections').map((inspection) => inspection.number('tons-rejected'));

async function startInspecting() {
  const piece = await startPiece({ as: 'developer' });
  const { user, app } = piece;
  const ticket = addLiveTicket(piece.demo.db, 'accepted');
  const view = piece.show(<TicketInspection ticketId={ticket.id} canInspect />);
  await button('Accept');

  async function reject(tons: string) {
    await user.clear(await screen.findByLabelText('Tons rejected'));
    await user.type(screen.getByLabelText('Tons rejected'), tons);
    await user.click(await button('Save'));
  }

  async function pickPhoto() {
    const picker = (await screen.findByRole('dialog')).querySelector('input[type=file]');
    if (picker instanceof HTMLInputElement) await user.upload(picker, new File(['x'], 'crumbs.png'));
  }

  const rejectAsColleague = (tons: number) =>
    piece.demo.db.add('material-transaction-inspection-rejections', {
      'material-transaction-inspection': piece.demo.db.add('material-transaction-inspections', {
        'material-transaction': ticket,
      }),
      quantity: tons,
      'unit-of-measure': 2,
    });

  async function setNetwork(state: NetworkState) {
    act(() => app.use(Internet).changes.emit(state));
    await waitFor(() => expect(app.use(InspectionsManager).saveAllTask.isIdle).toBe(true));
  }

  /** Opens another page with the same device and server. */
  const openSecondTab = () =>
    startSession({
      as: 'developer',
      provide: (opened) =>
        opened
          .provide(BrowserStorage, () => app.use(BrowserStorage))
          .provide(ServerFetch, () => app.use(ServerFetch)),
    });

  const photoOwner = () =>
    piece.demo.db.where('file-attachments', { 'file-name': 'crumbs.png' })[0]?.one('attached-to');

  const closed = () => waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  return {
    ...piece,
    view,
    ticket,
    pickPhoto,
    photoOwner,
    reject,
    rejectAsColleague,
    setNetwork,
    openSecondTab,
    closed,
  };
}

it('keeps what is recorded offline, and stores each once when the network is back', async () => {
  const { user, app, demo, ticket, reject, setNetwork, closed } = await startInspecting();
  await setNetwork('OFFLINE');

  await user.click(await button('Reject'));
  await reject('3.5');
  await closed();
  await user.click(await button('Record Event'));
  await user.click(await button('Save'));
  await closed();

  expect(screen.getAllByText('Not yet sent')).toHaveLength(3);
  expect([rejectedOf(ticket), app.use(UnsavedWork).isEmpty]).toEqual([[], false]);

  await setNetwork('ONLINE');
  await setNetwork('ONLINE');
  await screen.findByText('3.50 tons rejected');
  expect(rejectedOf(ticket)).toEqual([3.5]);
  expect(demo.db.where('site-events', { 'material-transaction': ticket })).toHaveLength(1);
});

it('sends what was recorded before the page was closed, once and to the inspection that is there', async () => {
  const { user, app, demo, ticket, reject, setNetwork, openSecondTab, closed } = await startInspecting();
  await setNetwork('OFFLINE');
  await user.click(await button('Reject'));
  await reject('3.5');
  await closed();
  await user.click(await button('Record Event'));
  await user.click(await button('Save'));
  await closed();
  const inspection = demo.db.add('material-transaction-inspections', { 'material-transaction': ticket });

  // The user opens the page in a second tab, and the first tab is still open.
  const next = await openSecondTab();
  await next.app.use(InspectionsManager).resumeTask.perform();
  app.use(BrowserStorage).outsideChanges.emit('storage:ui');
  await setNetwork('ONLINE');

  expect(ticket.many('material-transaction-inspections')).toEqual([inspection]);
  expect(rejectedOf(ticket)).toEqual([3.5]);
  expect(demo.db.where('site-events', { 'material-transaction': ticket })).toHaveLength(1);
});

it('sends a changed rejection that was recorded before the page was closed, without a question', async () => {
  const { user, ticket, reject, setNetwork, openSecondTab, closed } = await startInspecting();
  await user.click(await button('Reject'));
  await reject('4');
  await closed();
  await setNetwork('OFFLINE');
  await user.click(await button('Edit Rejection'));
  await reject('2');
  await closed();

  const next = await openSecondTab();
  await next.app.use(InspectionsManager).resumeTask.perform();
  expect(rejectedOf(ticket)).toEqual([2]);
});

it('keeps a colleague’s rejection that was made while the page was closed, also if the page loads it first', async () => {
  const { user, ticket, reject, rejectAsColleague, setNetwork, openSecondTab, closed } =
    await startInspecting();
  await setNetwork('OFFLINE');
  await user.click(await button('Reject'));
  await reject('2');
  await closed();
  rejectAsColleague(4);

  const next = await openSecondTab();
  await loadInspections(next.store, [ticket.id]);
  await next.app.use(InspectionsManager).resumeTask.perform();
  expect(rejectedOf(ticket)).toEqual([4]);
});

it.each([
  ['finds an event that had arrived without a response before the page was closed', [], 1],
  [
    'sends such an event again where its user may not look for it',
    [{ path: '/v1/site-events', status: 403 }],
    2,
  ],
])('%s', async (_, faults, count) => {
  const { user, app, demo, ticket, openSecondTab, closed } = await startInspecting();
  const events = () => demo.db.where('site-events', { 'material-transaction': ticket });
  demo.faults.add({ method: 'POST', path: '/v1/site-events', drop: 'response', times: 1 });
  await user.click(await button('Record Event'));
  await user.click(await button('Save'));
  await closed();
  await waitFor(() => expect(app.use(InspectionsManager).saveAllTask.isIdle).toBe(true));
  expect([events().length, app.use(UnsavedWork).isEmpty]).toEqual([1, false]);

  const next = await openSecondTab();
  for (const fault of faults) demo.faults.add({ method: 'GET', ...fault });
  await next.app.use(InspectionsManager).resumeTask.perform();

  expect(events()).toHaveLength(count);
  expect(next.app.use(UnsavedWork).isEmpty).toBe(true);
});

it('uploads a photo again that was picked offline', async () => {
  const { user, demo, ticket, pickPhoto, photoOwner, reject, setNetwork, closed } = await startInspecting();
  demo.faults.add({ path: '/v1/file-attachments/upload', drop: true, times: 1 });
  await setNetwork('OFFLINE');

  await user.click(await button('Reject'));
  await pickPhoto();
  await reject('2');
  await closed();
  await screen.findByText('Photos of the inspection');

  await setNetwork('ONLINE');
  await screen.findByText('2.00 tons rejected');
  await waitFor(() => expect(photoOwner()).toBe(ticket.many('material-transaction-inspections')[0]));
  expect(screen.queryByText('Photos of the inspection')).toBeNull();
});

it.each([
  ['is still on its way', { until: new Promise(() => {}) }],
  ['gets lost again and again', { drop: true }],
])('sends the other work although a photo %s on a weak signal', async (_, fault) => {
  const { user, demo, ticket, pickPhoto, reject, closed } = await startInspecting();
  demo.faults.add({ path: '/v1/file-attachments/upload', ...fault });

  await user.click(await button('Reject'));
  await pickPhoto();
  await reject('2');
  await closed();
  await user.click(await button('Record Event'));
  await user.click(await button('Save'));

  const events = () => demo.db.where('site-events', { 'material-transaction': ticket });
  await waitFor(() => expect(events()).toHaveLength(1));
  expect(screen.getAllByText('Not yet sent')).toHaveLength(1);
});

it('sends by itself what got lost although the phone was online', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { user, app, demo } = await startInspecting();
  demo.faults.add({ method: 'POST', path: '/v1/material-transaction-inspections', drop: true, times: 1 });

  await user.click(await button('Accept'));
  await screen.findByText('Not yet sent');
  await waitFor(() => expect(app.use(InspectionsManager).saveAllTask.isIdle).toBe(true));
  await act(() => vi.advanceTimersByTimeAsync(10_000));
  await screen.findByText('All tons accepted');
});

it('says why the server refuses a photo, and does not send it again by itself', async () => {
  const { user, demo, pickPhoto, reject } = await startInspecting();
  demo.faults.add({ path: '/v1/file-attachments/upload', status: 413, detail: 'Too large' });

  await user.click(await button('Reject'));
  await pickPhoto();
  await reject('2');
  await screen.findAllByText('Not saved: Photos of the inspection');
  expect(screen.getAllByText('Too large').length).toBeGreaterThan(0);
});

it('sends a refused inspection again only when the user says so', async () => {
  const { user, demo, ticket, setNetwork } = await startInspecting();
  demo.faults.add({
    method: 'POST',
    path: '/v1/material-transaction-inspections',
    status: 422,
    detail: 'The plan is closed',
    times: 1,
  });

  await user.click(await button('Accept'));
  await screen.findAllByText('The plan is closed');
  await setNetwork('ONLINE');
  expect(rejectedOf(ticket)).toEqual([]);

  await user.click(await button('Try again'));
  await screen.findByText('All tons accepted');
});

it('keeps what was recorded while the session had ended, and sends it after the next sign-in', async () => {
  const { user, app, demo, ticket } = await startInspecting();
  demo.faults.add({
    method: 'POST',
    path: '/v1/material-transaction-inspections',
    status: 401,
    times: 1,
  });

  await user.click(await button('Accept'));
  await screen.findByText('Not yet sent');
  await waitFor(() => expect(app.use(InspectionsManager).saveAllTask.isIdle).toBe(true));
  expect([rejectedOf(ticket), app.use(UnsavedWork).isEmpty]).toEqual([[], false]);

  act(() => app.use(PageUser).returns.emit());
  await screen.findByText('All tons accepted');
});

it.each([
  ['a colleague has just made', 0],
  ['a colleague has made after a refused try', 1],
])('adds to the inspection that %s, and replaces their rejection only on purpose', async (_, refusals) => {
  const { user, demo, ticket, reject, rejectAsColleague, closed } = await startInspecting();
  await user.click(await button('Reject'));
  demo.faults.add({ method: 'POST', path: REJECTIONS, status: 422, detail: 'Busy', times: refusals });
  if (refusals > 0) {
    await reject('2');
    await within(screen.getByRole('dialog')).findByText('Busy');
  }
  const theirs = rejectAsColleague(4);

  await reject('2');
  await within(screen.getByRole('dialog')).findByText(/4.00 tons of this load are rejected already/);
  expect([theirs.number('quantity'), rejectedOf(ticket)]).toEqual([4, [4]]);

  await reject('2');
  await closed();
  expect(rejectedOf(ticket)).toEqual([2]);
});

it('marks nothing for an invalid rejection, and stays open after a refused one', async () => {
  const { user, demo, ticket, reject, setNetwork, closed } = await startInspecting();
  await user.click(await button('Reject'));

  for (const tons of ['0', '-1', '20.5']) await reject(tons);
  await setNetwork('ONLINE');
  expect(rejectedOf(ticket)).toEqual([]);

  demo.faults.add({ method: 'POST', path: REJECTIONS, status: 422, detail: 'Give a reason', times: 1 });
  await reject('2');
  await within(screen.getByRole('dialog')).findByText('Give a reason');
  expect(rejectedOf(ticket)).toEqual([]);
  await reject('2');
  await closed();
  expect(rejectedOf(ticket)).toEqual([2]);
});

it('a rejection that is refused once the network is back accepts nothing, and is sent again with its photo', async () => {
  const { user, demo, ticket, pickPhoto, photoOwner, reject, setNetwork, closed } = await startInspecting();
  await setNetwork('OFFLINE');
  await user.click(await button('Reject'));
  await pickPhoto();
  await reject('2');
  await closed();

  demo.faults.add({ method: 'POST', path: REJECTIONS, status: 422, detail: 'Give a reason', times: 1 });
  await setNetwork('ONLINE');
  await screen.findAllByText('Give a reason');
  expect(rejectedOf(ticket)).toEqual([]);

  await user.click(await button('Try again'));
  await waitFor(() => expect(photoOwner()).toBe(ticket.many('material-transaction-inspections')[0]));
  expect(rejectedOf(ticket)).toEqual([2]);
});

it('a rejection that waits gets a new inspection if a colleague removes the load’s meanwhile', async () => {
  const { user, store, demo, ticket, reject, setNetwork, closed } = await startInspecting();
  await user.click(await button('Reject'));
  demo.faults.add({ method: 'POST', path: REJECTIONS, drop: true, times: 1 });
  await reject('2');
  await closed();
  expect(rejectedOf(ticket)).toEqual([0]);

  ticket.many('material-transaction-inspections')[0]?.remove();
  act(() => store.peekAll('material-transaction-inspection')[0]?.unloadRecord());
  await setNetwork('ONLINE');
  expect(rejectedOf(ticket)).toEqual([2]);
});

it('takes a rejection back with a quantity of 0, given only its id', async () => {
  const { ticket, view, show, reject, rejectAsColleague } = await startInspecting();
  const rejection = rejectAsColleague(4);
  view.unmount();
  show(<RejectionReasonDialog rejectionId={rejection.id} onClose={() => {}} />);

  await reject('-1');
  await screen.findAllByText(/greater than or equal to 0/);
  await reject('0');
  await waitFor(() => expect(rejectedOf(ticket)).toEqual([0]));
});

it('removes the inspection with its rejection', async () => {
  const { user, ticket, reject, closed } = await startInspecting();
  await user.click(await button('Reject'));
  await reject('2');
  await closed();

  await user.click(await button('Edit Rejection'));
  await user.click(await button('Remove Rejection'));
  await user.click(await button('Remove'));

  await screen.findByText('Not inspected yet.');
  await waitFor(() => expect(rejectedOf(ticket)).toEqual([]));
});

it('shows how the truck has hauled the load, and asks for that only when the inspector wants to see it', async () => {
  const { user, demo } = await startInspecting();
  const requests = () =>
    demo.requests.filter(({ address }) => address.startsWith('/v1/job-production-plan-driver-movements'));
  expect(requests()).toEqual([]);

  await user.click(await button('Driver Movement'));
  await screen.findByText('Loaded drive');
  expect(requests()).toHaveLength(1);
});
