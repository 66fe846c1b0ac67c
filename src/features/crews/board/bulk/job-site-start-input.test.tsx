import { AppContext } from '@core/services/use-service';
import { render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { startCrewBoard, THURSDAY } from '@testing/start-crew-board';
import { expect, test, vi } from 'vitest';
import { CrewBoardContext } from '../board-context';
import { JobSiteStartInput } from './job-site-start-input';

test('the crew of a night job starts in the evening, also if the planner types no "PM"', async () => {
  const { app, board, start, planRow, planOf } = await startCrewBoard({ 'start-time': '20:00' });
  await start();
  const user = userEvent.setup();
  const onChange = vi.fn();
  render(
    <AppContext value={app}>
      <CrewBoardContext value={board}>
        <JobSiteStartInput label="Start" plans={[planOf(planRow)]} value={null} onChange={onChange} />
      </CrewBoardContext>
    </AppContext>,
  );

  await user.type(screen.getByLabelText('Start'), '7:30{Enter}');

  expect(onChange).toHaveBeenCalledWith('19:30');
});

test('a new start for all names who was given a start of their own, because they keep it', async () => {
  const { app, board, start, planRow, planOf, place, bob, db } = await startCrewBoard();
  place(planRow, bob, { 'start-at': db.calendar.at(THURSDAY, '06:30') });
  await start();
  render(
    <AppContext value={app}>
      <CrewBoardContext value={board}>
        <JobSiteStartInput label="Start" plans={[planOf(planRow)]} value="09:00" onChange={vi.fn()} />
      </CrewBoardContext>
    </AppContext>,
  );

  screen.getByText(/Those with a start of their own keep it: Bob\. To move them too/);
});
