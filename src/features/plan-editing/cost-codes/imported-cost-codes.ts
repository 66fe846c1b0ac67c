import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Masking } from '@data/masking/masking';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { formatInZone } from '@lib/dates/format-in-zone';
import { readersZone } from '@lib/dates/zone';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import type { ReferencedCostCode } from '@records/cost-codes/job-cost-code-reference';

type CostCode = RecordOf<'cost-code'>;

/** A cost code that an outside job-costing system holds for a job number. */
export interface ImportedCostCode {
  code: string;
  description: string;
}

/** Returns the imported cost codes that the plan does not have yet, sorted by code. */
export function importedCostCodeOptions(
  entries: readonly ReferencedCostCode[],
  existing: readonly Pick<CostCode, 'code' | 'description'>[],
): ImportedCostCode[] {
  const isOnPlan = (entry: ReferencedCostCode) =>
    existing.some(
      ({ code, description }) => code === entry.cost_code && description === entry.formatted_description,
    );

  return entries
    .filter((entry) => !isOnPlan(entry))
    .toSorted((a, b) => a.cost_code.localeCompare(b.cost_code))
    .map((entry) => ({
      code: entry.formatted_cost_code || entry.cost_code,
      description:
        entry.formatted_description || joinPresent([entry.description, entry.bid_description], ', '),
    }));
}

/** Returns the customer's cost code for an imported one. If the customer has none, it is created. */
export function* importCostCode(plan: Plan, { code, description }: ImportedCostCode): Flow<CostCode> {
  const store = plan.use(Store);
  const masking = plan.use(Masking);
  const customer = plan.customerId;

  const [known] = yield* plan.use(QueryAll).perform('cost-code', {
    filter: { code, customer },
    include: 'customer',
    only: (each) => each.customerId === customer && masking.unMock(each.code) === masking.unMock(code),
  });
  if (known) return known;

  // A customer's cost codes cannot share a description, so this adds the time to it.
  const namesakes = yield* store.query('cost-code', {
    filter: { description, customer },
    page: { limit: 1 },
  });
  const clock = plan.use(Clock);
  const now = formatInZone(clock.now(), 'YYYY-MM-DD[T]HH:mm:ssZ', readersZone(clock));
  const wording = namesakes.length > 0 ? `${description} (${now})` : description;

  return yield* saveValues(store.create('cost-code'), {
    customerId: customer,
    code,
    description: [plan.jobNumber || plan.id, code, wording].join(' - '),
  });
}
