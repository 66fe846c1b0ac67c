import { AppContext } from '@core/services/use-service';
import { render, screen as page } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { startCrewBoard } from '@testing/start-crew-board';
import { createElement } from 'react';
import { expect, test } from 'vitest';
import { CrewBoardContext } from '../board-context';
import { ClonePlanDialog } from './clone-plan-dialog';

test('whoever clones a plan with another start reads that the trucks keep their times', async () => {
  const { app, board, db, start, planRow, planOf } = await startCrewBoard();
  db.add('job-schedule-shifts', { job: planRow.one('zombie-job'), 'start-at': planRow.get('start-at') });
  await start();

  const form = createElement(ClonePlanDialog, { plan: planOf(planRow), onClose: () => {} });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  // Without another start, the crew keeps its time, too.
  expect(page.queryByText(/keep their times/)).toBeNull();

  const user = userEvent.setup();
  await user.type(page.getByRole('textbox', { name: 'Start time at the job site' }), '9:00 AM');
  await user.tab();
  await page.findByText(/^The trucks of 1 plan keep their times/);
});
