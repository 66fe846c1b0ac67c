import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addPlan } from '@demo/domains/plans/add-plan';
import { waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { SourcePlanPicker } from './source-plan-picker';

test.each([true, false])(
  'the picker opens by itself only if the project has a template with a crew: %s',
  async (hasTemplate) => {
    const { show, store, demo, networkIdle } = await startPiece();
    const site = demo.db.get('job-sites', 1);
    const project = demo.db.add('projects', { name: 'Elm Court' });
    const template = addPlan(site, { project, 'is-template': true });
    if (hasTemplate) addToCrew(template, demo.db.get('laborers', 1));
    const plan = await store.find('job-production-plan', addPlan(site, { project }).id);
    const setIsShowing = vi.fn();

    show(
      <SourcePlanPicker
        shouldShowOnVisit
        isShowing={false}
        onSelectPlan={vi.fn()}
        {...{ plan, setIsShowing }}
      />,
    );
    await networkIdle();

    await waitFor(() => expect(setIsShowing.mock.calls).toEqual(hasTemplate ? [[true]] : []));
  },
);
