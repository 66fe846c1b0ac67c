import type { DemoUser } from '@demo/demo-users';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { useOpens } from './use-opens';

const TYPES = ['job-production-plan', 'time-card', 'material-transaction', 'time-sheet'] as const;

function Opened() {
  const opened = [
    useOpens('job-production-plan'),
    useOpens('time-card'),
    useOpens('material-transaction'),
    useOpens('time-sheet'),
  ];
  return <p>{TYPES.filter((_, index) => opened[index]).join(' ')}</p>;
}

test.each<[DemoUser, string]>([
  ['operations', 'job-production-plan time-card material-transaction time-sheet'],
  ['customer', 'job-production-plan time-card time-sheet'],
  ['trucker', 'time-card time-sheet'],
  ['supplier', 'material-transaction time-sheet'],
  ['developer', 'time-sheet'],
])('which records a link by id opens for the %s', async (as, types) => {
  const { show } = await startPiece({ as });
  show(<Opened />);

  expect(screen.getByRole('paragraph').textContent).toBe(types);
});
