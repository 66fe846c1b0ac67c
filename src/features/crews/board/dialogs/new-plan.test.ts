import { AppContext } from '@core/services/use-service';
import { render, screen as page, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { pickOption } from '@testing/pick-option';
import { FRIDAY, startCrewBoard } from '@testing/start-crew-board';
import { createElement } from 'react';
import { assert, expect, test } from 'vitest';
import { CrewBoardContext } from '../board-context';
import { BoardDialogs } from './board-dialogs';

test("a plan that is made in a machine's cell has the machine on its crew, and shows there", async () => {
  const { app, board, db, start } = await startCrewBoard();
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

  const dialog = { kind: 'new-plan', day: FRIDAY, row } as const;
  const form = createElement(BoardDialogs, { dialog, onClose: () => {} });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  const user = userEvent.setup();
  await pickOption(user, 'Job site', new RegExp(db.get('job-sites', 1).text('name')));
  await user.type(page.getByRole('textbox', { name: 'Job name' }), 'Mill Road');
  await user.click(page.getByRole('button', { name: 'Create Plan' }));

  await waitFor(() =>
    expect(board.cells.plansIn(row, FRIDAY).map(({ label }) => label)).toEqual(['Mill Road']),
  );
});
