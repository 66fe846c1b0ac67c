/*
 * Covers two costs of estimates: how the variance calculation grows with the number of revenue
 * items, and how many estimate sets are drawn again for one typed character. The first runs in
 * this process on generated data. The second needs a browser, where a mutation observer collects
 * the touched sets, and it finishes before the calculation is timed, so the two don't compete.
 */
import { allVarianceItems, keyDrivers } from '@features/project-results/variance/key-drivers';
import { phaseVariances } from '@features/project-results/variance/phase-variances';
import { range } from '@lib/lists/range';
import type { RevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import type { Figure } from './runner/figure';
import { timeRatio } from './runner/measuring';
import { withBrowser } from './runner/with-browser';

const PHASES = 4;
const COSTS = 6;
const COMPARISONS = 20;

/** A set of revenue items, each in one of four phases with six costs. */
function setOf(count: number, scale: number) {
  // The scale changes the phase quantity and the cost prices, while the item's own quantity and
  // price stay put, so the sets differ and there is variance to find. At 1.1 the phase quantity is
  // 110 and the second cost is priced at 2.2. Cost item ids don't overlap: item 1 has 7 to 12,
  // item 2 has 13 to 18.
  const effectiveEstimates = range(1, count).map((id): RevenueItemEstimates => ({
    project_revenue_item_id: id,
    project_revenue_item_name: `Item ${id}`,
    project_revenue_item_external_developer_revenue_item_id: `${id % 7}.${id}`,
    project_revenue_item_quantity_estimate_estimate: { mean: 100 },
    project_revenue_item_price_estimate_price_per_unit: 20,
    project_phase_revenue_item_estimates: [
      {
        project_phase_revenue_item_id: id,
        project_phase_id: id % PHASES,
        project_phase_name: `Phase ${id % PHASES}`,
        project_phase_sequence_index: id % PHASES,
        project_phase_revenue_item_quantity_estimate_estimate: { mean: 100 * scale },
        project_phase_revenue_item_price_estimate_price_per_unit: 20,
        project_phase_cost_item_estimates: range(1, COSTS).map((cost) => ({
          project_phase_cost_item_id: id * COSTS + cost,
          project_phase_cost_item_name: `Cost ${cost}`,
          project_phase_cost_item_resource_classification_name: `Resource ${cost % 3}`,
          project_phase_cost_item_price_estimate_estimate: { mean: cost * scale },
          project_phase_cost_item_quantity_estimate_estimate: { mean: 100 },
        })),
      },
    ],
  }));

  return { effectiveEstimates };
}

function compare(count: number) {
  // The first set is the bid and the other two are compared with it. All three are built here,
  // outside the returned function, so that only the comparison is timed.
  const [bid, ...others] = [1, 1.1, 0.9].map((scale) => setOf(count, scale));

  // A single comparison is too short to be timed.
  return () => {
    for (let time = 0; time < COMPARISONS; time++) {
      const items = allVarianceItems(phaseVariances(bid, others));
      // The keys of the others are 0 and 1, so the drivers are worked out once for each compared
      // set.
      for (const index of others.keys()) keyDrivers(items, index);
    }
  };
}

export async function measure(): Promise<Figure[]> {
  const rowsDrawn = await withBrowser(
    async ({ page, url, demo: { db } }) => {
      const item = db.where('project-revenue-items', { description: 'Pavement Patching' })[0];
      await page.goto(`${url}/#/browse/branches/1/projects/1/revenue-items/${item?.id}`);
      await page.getByRole('button', { name: 'manage price estimates' }).click();
      const typed = page.getByRole('group', { name: 'Bid' }).getByRole('textbox');
      // The focus moves before the observer starts, so that drawing caused by the focus is not
      // taken for an effect of typing.
      await typed.focus();

      // React writes an input's name anew whenever it draws it, so every set that is drawn shows as a change.
      await page.evaluate(() => {
        // A Set counts a fieldset once however many changes it sees. It hangs on the window
        // because the key press comes from outside the page, between two separate evaluate calls.
        const touched = new Set<Element>();
        Object.assign(window, { touched });
        new MutationObserver((changes) => {
          for (const { target } of changes) {
            const set = target instanceof Element && target.closest('fieldset[aria-label]');
            if (set) touched.add(set);
          }
        }).observe(document.body, { subtree: true, attributes: true, childList: true });
      });
      await page.keyboard.type('7');

      return page.evaluate(async () => {
        await new Promise(requestAnimationFrame);
        return Reflect.get(window, 'touched').size as number;
      });
    },
    { as: 'planner' },
  );

  // Four times the items should take about four times as long, which fits the budget of 5.
  // Quadratic growth would give about 16.
  return [
    {
      name: 'The variance of 200 revenue items in 3 estimate sets, against 50',
      value: timeRatio(compare(200), compare(50)),
      budget: 5,
      unit: 'times',
    },
    { name: 'Estimate sets drawn when one is typed in', value: rowsDrawn, budget: 1, unit: 'sets' },
  ];
}
