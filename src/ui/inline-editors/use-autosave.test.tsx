import { noResponse, ServerError } from '@core/errors/server-error';
import { fromPromise } from '@core/tasks/waits';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { PageUser } from '@session/user/page-user';
import { act, screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { AutosaveGroup } from './autosave-group';
import { AutosaveScope } from './autosave-scope';
import { useAutosave } from './use-autosave';

const OUTAGE = noResponse('The server could not be reached.');

function setUp() {
  const send = vi.fn<(tons: number | null) => Promise<void>>().mockResolvedValue();
  const group = new AutosaveGroup();

  const Tons = observer(function Tons() {
    const [value, setValue] = useState<number | null>(null);
    const save = (tons: number | null) => fromPromise(() => send(tons).then(() => setValue(tons)));

    return <NumberInput {...useAutosave({ label: 'Tons', subject: send, value, save })} />;
  });

  const kit = renderKit(
    <AutosaveScope group={group}>
      <Tons />
    </AutosaveScope>,
  );

  return {
    ...kit,
    send,
    group,
    unsavedWork: kit.app.use(UnsavedWork),
    type: (keys: string) => kit.user.type(screen.getByLabelText('Tons'), keys),
    network: (state: 'ONLINE' | 'OFFLINE') => act(async () => kit.internet.changes.emit(state)),
    leave: () => act(async () => kit.rerender(null)),
    comeBack: () => kit.rerender(<Tons />),
  };
}

test('a field says "Saved" only if the user has agreed to what its save asks', async () => {
  const save = vi.fn(() => false);
  const Total = observer(() => (
    <NumberInput {...useAutosave<number | null>({ label: 'Tons', value: 8, save })} />
  ));
  const { user } = renderKit(<Total />);
  const tons = screen.getByLabelText('Tons');

  await user.type(tons, '{Backspace}5{Enter}');
  await waitFor(() => expect(tons).toHaveValue('8'));
  expect(screen.queryByText('Saved')).toBeNull();

  save.mockReturnValue(true);
  await user.type(tons, '{Backspace}5{Enter}');
  await screen.findByText('Saved');
});

test('a draft is unsaved work, and is sent when the page is hidden', async () => {
  const { type, page, send, unsavedWork } = setUp();

  await type('21');
  expect(unsavedWork.isEmpty).toBe(false);

  await act(async () => (page.isHidden = true));
  expect(send.mock.calls).toEqual([[21]]);
  expect(unsavedWork.isEmpty).toBe(true);
});

test('no part of a text that cannot be read is saved, and its group does not count as stored', async () => {
  const { type, leave, send, group } = setUp();

  await type('21,5{Tab}');
  expect(group.entries.check()).toBe(false);

  await leave();
  expect(send).not.toHaveBeenCalled();
});

test('a save that failed offline goes out on reconnecting, and a second failure is a notice', async () => {
  const { type, network, send, unsavedWork } = setUp();
  send.mockRejectedValueOnce(OUTAGE).mockRejectedValueOnce(OUTAGE);

  await type('21{Tab}');
  await screen.findByText('Not saved');
  expect(screen.queryByText('Not saved: Tons')).toBeNull();

  await network('OFFLINE');
  await network('ONLINE');
  await screen.findByText('Not saved: Tons');

  await network('OFFLINE');
  await network('ONLINE');
  await screen.findByText('Saved');
  expect(send.mock.calls).toEqual([[21], [21], [21]]);
  expect(unsavedWork.isEmpty).toBe(true);
});

test('an old value that is put back after a lost response is sent, because the server may have the new one', async () => {
  const { user, type, send } = setUp();
  send.mockRejectedValueOnce(OUTAGE);

  await type('21{Tab}');
  await screen.findByText('Not saved');
  await user.clear(screen.getByLabelText('Tons'));
  await user.tab();
  await screen.findByText('Saved');

  await type('7{Backspace}{Tab}');
  expect(send.mock.calls).toEqual([[21], [null]]);
});

test.each([
  { where: 'in its field', isLeaving: false, tries: 2 },
  { where: 'in a notice', isLeaving: true, tries: 3 },
])(
  'what an ended session kept $where goes out once its user has signed in again',
  async ({ isLeaving, tries }) => {
    const { app, type, leave, send, unsavedWork } = setUp();
    send.mockRejectedValue(new ServerError([{ status: '401', detail: 'Expired' }]));

    await type('21{Tab}');
    await screen.findByText('Not saved');
    if (isLeaving) {
      await leave();
      await screen.findByText('Not saved: Tons');
    }

    send.mockResolvedValue();
    await act(async () => app.use(PageUser).returns.emit());
    await waitFor(() => expect(unsavedWork.isEmpty).toBe(true));
    expect(send).toHaveBeenCalledTimes(tries);
  },
);

test('it also goes out on leaving; a notice then keeps it until it has arrived', async () => {
  const { user, type, network, leave, send, unsavedWork } = setUp();
  send.mockRejectedValue(OUTAGE);

  await type('21{Tab}');
  await screen.findByText('Not saved');
  await network('OFFLINE');
  await leave();
  await user.click(await screen.findByRole('button', { name: 'Try again' }));
  await screen.findByText('Not saved: Tons');
  expect(send).toHaveBeenCalledTimes(3);
  expect(unsavedWork.isEmpty).toBe(false);

  send.mockResolvedValue();
  await network('ONLINE');
  await waitFor(() => expect(screen.queryByText('Not saved: Tons')).toBeNull());
  expect(send).toHaveBeenCalledTimes(4);
  expect(unsavedWork.isEmpty).toBe(true);
});

test('"Try again" goes with a newer value, or it would put the older one in its place', async () => {
  const { type, leave, comeBack, send } = setUp();
  send.mockRejectedValue(OUTAGE);

  await type('21{Tab}');
  await screen.findByText('Not saved');
  await leave();
  await screen.findByText('Not saved: Tons');

  send.mockResolvedValue();
  comeBack();
  await type('22{Tab}');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull());
  expect(send.mock.lastCall).toEqual([22]);
});

test.each([
  { by: 'the server', status: '422' },
  { by: 'the client', status: undefined },
])(
  'a value that $by refuses is not sent again by itself, and goes with its field only with a notice',
  async ({ status }) => {
    const { type, network, leave, send } = setUp();
    send.mockRejectedValue(new ServerError([{ status, detail: 'Too many' }]));

    await type('21{Tab}');
    await screen.findByText('Not saved');
    await network('OFFLINE');
    await network('ONLINE');
    expect(screen.queryByText('Not saved: Tons')).toBeNull();
    await leave();

    await screen.findByText('Not saved: Tons');
    expect(send).toHaveBeenCalledOnce();
  },
);

test("a draft that a colleague's change stands in the way of outlasts its field, and waits for its user", async () => {
  const { user, type, network, leave, send, unsavedWork } = setUp();
  send.mockRejectedValueOnce(
    new ServerError([{ status: '409', code: 'overtaken', detail: 'It now reads 22' }]),
  );

  await type('21{Tab}');
  await screen.findByText(/It now reads 22/);
  await network('OFFLINE');
  await leave();
  await network('ONLINE');
  expect(send).toHaveBeenCalledOnce();
  expect(unsavedWork.isEmpty).toBe(false);

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  expect(send.mock.calls).toEqual([[21], [21]]);
  await waitFor(() => expect(unsavedWork.isEmpty).toBe(true));
});
