import { without } from '@lib/lists/membership';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { Btn } from '@ui/buttons/btn';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Dialog } from '@ui/overlays/dialog';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { DataTable } from '@ui/tables/data-table';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';

const TICKETS = ['Ticket 1', 'Ticket 2', 'Ticket 3'];

/** A list of tickets. Each leaves the list when it is accepted: by a button, from a menu, or in a dialog. */
function Tickets({ isTable }: { isTable?: boolean }) {
  const [tickets, setTickets] = useState(TICKETS);
  const [asked, setAsked] = useState<string>();
  const accept = (ticket: string) => setTickets((all) => without(all, ticket));

  const actionsOf = (ticket: string) => (
    <>
      <Btn onClick={() => accept(ticket)}>Accept</Btn>
      <Menu>
        <MenuItem onClick={() => accept(ticket)}>Accept now</MenuItem>
        <MenuItem onClick={() => setAsked(ticket)}>Accept…</MenuItem>
      </Menu>
    </>
  );

  return (
    <main>
      <a href="#first">Home</a>
      {isTable ? (
        <DataTable
          rows={tickets.map((id) => ({ id }))}
          columns={[
            { header: 'Ticket', value: ({ id }) => id },
            { header: 'Actions', cell: ({ id }) => actionsOf(id) },
          ]}
        />
      ) : (
        <List>
          {tickets.map((ticket) => (
            <ListItem key={ticket} title={ticket} actions={actionsOf(ticket)} />
          ))}
        </List>
      )}
      {asked && (
        <Dialog title="Accept it?" onClose={() => setAsked(undefined)}>
          <Btn
            onClick={() => {
              accept(asked);
              setAsked(undefined);
            }}
          >
            Yes
          </Btn>
        </Dialog>
      )}
    </main>
  );
}

const rowOf = (ticket: string) => screen.getByText(ticket).closest('li, tr');

test.each([false, true])(
  'whoever decides rows one after another goes on at the next (table: %s)',
  async (isTable) => {
    const { user } = renderKit(<Tickets isTable={isTable} />);
    const inRow = (ticket: string) => within(rowOf(ticket) as HTMLElement);

    await user.click(inRow('Ticket 2').getByRole('button', { name: 'Accept' }));
    await waitFor(() => expect(rowOf('Ticket 3')).toHaveFocus());
    // A second Enter by mistake must not accept the next ticket.
    await user.keyboard('{Enter}');

    await user.click(inRow('Ticket 3').getByRole('button', { name: 'More actions' }));
    await user.click(screen.getByRole('menuitem', { name: 'Accept now' }));
    await waitFor(() => expect(rowOf('Ticket 1')).toHaveFocus());
    await user.tab();
    expect(inRow('Ticket 1').getByRole('button', { name: 'Accept' })).toHaveFocus();

    await user.keyboard('{Enter}');
    await waitFor(() =>
      expect(screen.getByRole('main')).toContainElement(document.activeElement as HTMLElement),
    );
  },
);

test('a dialog gives the focus back to the menu that opened it, or to the row in its place', async () => {
  const { user } = renderKit(<Tickets />);
  const menu = screen.getAllByRole('button', { name: 'More actions' })[0] as HTMLElement;
  const scroll = vi.fn<() => void>();
  menu.scrollIntoView = scroll;
  const ask = async () => {
    await user.click(menu);
    await user.click(screen.getByRole('menuitem', { name: 'Accept…' }));
  };

  await ask();
  await user.keyboard('{Escape}');
  await waitFor(() => expect(menu).toHaveFocus());
  expect(scroll).not.toHaveBeenCalled();

  await ask();
  await user.click(screen.getByRole('button', { name: 'Yes' }));
  await waitFor(() => expect(rowOf('Ticket 2')).toHaveFocus());
});

test.each([
  ['still looks at it', 100, 1],
  ['has scrolled on', -900, 0],
])('a slow row that leaves moves the page only for whoever %s, in Safari too', async (_, top, scrolls) => {
  renderKit(<Tickets />);
  const accept = screen.getAllByRole('button', { name: 'Accept' })[0] as HTMLElement;
  const next = rowOf('Ticket 2') as HTMLElement;
  const scroll = vi.fn<() => void>();
  next.scrollIntoView = scroll;
  accept.getBoundingClientRect = () => new DOMRect(0, top, 100, 30);

  // Safari gives no focus to a button that is clicked.
  fireEvent.click(accept);
  await waitFor(() => expect(next).toHaveFocus());
  expect(scroll).toHaveBeenCalledTimes(scrolls);
});

test('a row that gives way to a field leaves the focus there', async () => {
  function Site() {
    const [isEditing, setIsEditing] = useState(false);

    return isEditing ? (
      <TextInput label="Name" value="" onChange={() => {}} takesFocus />
    ) : (
      <ListItem title="North Yard" actions={<Btn onClick={() => setIsEditing(true)}>Edit</Btn>} />
    );
  }
  const { user } = renderKit(<Site />);

  await user.click(screen.getByRole('button', { name: 'Edit' }));
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveFocus();
});

test('a bar of buttons that goes with the selection hands the focus to what follows it', async () => {
  function Cards() {
    const [count, setCount] = useState(1);

    return (
      <main>
        <Btn>Filter</Btn>
        {count > 0 && (
          <div>
            <Btn onClick={() => setCount(0)}>Approve 1</Btn>
          </div>
        )}
        <section>
          <Btn>First card</Btn>
        </section>
      </main>
    );
  }
  const { user } = renderKit(<Cards />);

  await user.click(screen.getByRole('button', { name: 'Approve 1' }));
  await user.tab();
  expect(screen.getByRole('button', { name: 'First card' })).toHaveFocus();
});
