import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const BRANCH = '/browse/branches/1';
const DAY = '2040-06-13';

test("a plan is begun from the branch's list, for the chosen customer and the day in view", async () => {
  const { user, demo, router } = await startApp({ at: `${BRANCH}/job-production-plans?startOn=${DAY}` });

  await user.click(await screen.findByRole('button', { name: 'New Plan' }));
  await user.click(within(screen.getByRole('dialog')).getByRole('combobox', { name: /Customer/ }));
  await user.click(
    await screen.findByRole('option', { name: demo.db.get('customers', 2).text('company-name') }),
  );
  await user.click(screen.getByRole('button', { name: 'Continue' }));

  await router.settled();
  await screen.findByDisplayValue(DAY);
  expect(router.current?.address).toContain(`${BRANCH}/customers/2/job-production-plans/new`);
});

test("a plan leads to its day on the board, and that to the day's list, whatever was last searched for", async () => {
  const plans = `${BRANCH}/customers/1/job-production-plans`;
  const { user, demo, visit, router } = await startApp({ at: `${plans}?jobNameOrNumber=aster` });
  const plan = addPlan(demo.db.get('job-sites', 1), { 'job-name': 'Zinnia', 'start-on': DAY });
  await visit(`${plans}/schedule?job-name-or-number=aster&status=complete&window=night&others=isPatchingJob`);
  await visit(`${plans}/${plan.id}`);

  await screen.findByRole('heading', { name: /Zinnia/ });
  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(screen.getByRole('menuitem', { name: 'Show on Planning Board' }));
  await router.settled();
  await screen.findByRole('link', { name: 'Zinnia' });
  await user.click(await screen.findByRole('link', { name: 'Wed, Jun 13' }));

  expect((await screen.findByRole('list', { name: 'Plans of June 13, 2040' })).textContent).toContain(
    'Zinnia',
  );
});

test.each(['activity?view=plans', 'plans'])(
  "a developer's project lists its plans on %s without links to pages that refuse its people",
  async (page) => {
    const at = `${BRANCH}/developers/1/projects/1/${page}`;
    const { networkIdle } = await startApp({ as: 'developer', at });
    await networkIdle();

    expect(await screen.findAllByText(/26-101/)).not.toEqual([]);
    expect(document.querySelector('a[href*="job-production-plans/"]')).toBeNull();
  },
);
