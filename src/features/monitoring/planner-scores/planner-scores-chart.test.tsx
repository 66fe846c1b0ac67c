import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { PlannerScoresChart, plannerColors } from './planner-scores-chart';

test('a plan is scored by its worse measure, and a planner is listed once', () => {
  const plans = [
    { name: 'Elm', planner: 'Pat', tonsDelta: 4, productionHrsDelta: -18 },
    { name: 'Oak', planner: 'Pat', tonsDelta: -180, productionHrsDelta: 0 },
  ];
  renderKit(<PlannerScoresChart plans={plans} colorOf={plannerColors(['Pat'])} />);

  expect(screen.getByRole('figure').textContent).toMatch(/Elm, Pat: score 3.*Oak, Pat: score 1/);
  expect(screen.getAllByText('Pat')).toHaveLength(1);
});
