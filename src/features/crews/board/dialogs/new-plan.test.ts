import { AppContext } from '@core/services/use-service';
import { render, screen as page, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { pickOption } from '@testing/pick-option';
import { FRIDAY, startCrewBoard } from '@testing/start-crew-board';
import { createElement } from 'react';
import { assert, expect, test } from 'vitest';
import { CrewBoardContext } from '../board-context';
import type { BoardRow } from '../rows/row-rules';
import { BoardDialogs } from './board-dialogs';

/** Shows the form of a new plan on a board of machines, and creates the plan. */
async function startWithMachines() {
  const started = await startCrewBoard();
  const { app, board, db, start } = started;
  const machine = db.add('equipments', {
    organization: 'Customer|1',
    nickname: 'Night Paver',
    'equipment-classification': 1,
  });
  board.screen.crewType = 'equipment';
  board.screen.changeParam('classification', '');
  await start();
  const row = board.rows.crews.find(({ id }) => id === machine.id);
  assert(row);

  const createIn = async (cell: BoardRow | null) => {
    const dialog = { kind: 'new-plan', day: FRIDAY, row: cell } as const;
    const form = createElement(BoardDialogs, { dialog, onClose: () => {} });
    render(
      createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)),
    );
    const user = userEvent.setup();
    await pickOption(user, 'Job site', new RegExp(db.get('job-sites', 1).text('name')));
    await user.type(page.getByRole('textbox', { name: 'Job name' }), 'Mill Road');
    await user.click(page.getByRole('button', { name: 'Create Plan' }));
  };
  return { ...started, row, createIn };
}

test("a plan that is made in a machine's cell has the machine on its crew, and shows there", async () => {
  const { board, row, createIn } = await startWithMachines();

  await createIn(row);
  await waitFor(() =>
    expect(board.cells.plansIn(row, FRIDAY).map(({ label }) => label)).toEqual(['Mill Road']),
  );
});

test('a plan without machines is said to be created, because the board of machines leaves it out', async () => {
  const { createIn, messages } = await startWithMachines();

  await createIn(null);
  await waitFor(() => expect(messages().join()).toContain('Plan created'));
});
