import { uniq } from '@lib/lists/uniq';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import type { ChartPlan, PlannedMovement } from '../records/chart-plan';
import type { ChartMaterialType } from '../records/chart-references';
import type { ChartTicket } from '../records/chart-ticket';

/** Tons are positive when they arrive at the site, and negative when they leave it. */
export interface MaterialRow {
  key: string;
  /** None for tickets that no plan owns. */
  plan: ChartPlan | undefined;
  jobNumber: string;
  materialType: ChartMaterialType | undefined;
  quantity: number;
  acceptedQuantity: number;
  /** Some of its tickets name a type that their plan lacks. */
  hasTransactionsForUnplannedMaterialTypes: boolean;
}

interface Day {
  movements: readonly PlannedMovement[];
  tickets: readonly ChartTicket[];
  typeOf: (id: string) => ChartMaterialType | undefined;
  planOf: (id: string | null) => ChartPlan | undefined;
}

const matchOf = (ticket: ChartTicket) => ticket.mostLikelyMatchingPlannedMaterialType?.id;

export function signedMovementTons({ start_site_type, quantity }: PlannedMovement): number {
  const tons = toNumber(quantity) ?? 0;

  return start_site_type === 'JobSite' ? tons : -tons;
}

export function signedTicketTons({ isDumpType, tons }: ChartTicket): number {
  return isDumpType ? tons : -tons;
}

/** A row for each material of each plan, then one for each raw job number of the tickets without a plan. */
export function materialRows({ movements, tickets, typeOf, planOf }: Day): MaterialRow[] {
  const typeIds = uniq(
    compact([...movements.map((movement) => movement.material_type_id?.toString()), ...tickets.map(matchOf)]),
  );
  const planIds = uniq(movements.map((movement) => movement.job_production_plan_id));

  return typeIds.flatMap((typeId) => {
    const planned = movements.filter((movement) => String(movement.material_type_id) === typeId);
    const actual = tickets.filter((ticket) => matchOf(ticket) === typeId);
    const shared = {
      materialType: typeOf(typeId),
      hasTransactionsForUnplannedMaterialTypes: actual.some((ticket) => ticket.materialTypeId !== typeId),
    };

    const ofPlans = planIds.flatMap((planId) => {
      const ofPlan = planned.filter((movement) => movement.job_production_plan_id === planId);
      const plan = planOf(planId);

      return ofPlan.length > 0
        ? {
            ...shared,
            key: `${typeId}-${planId}`,
            plan,
            jobNumber: plan?.jobNumber ?? '',
            quantity: sumBy(ofPlan, signedMovementTons),
            acceptedQuantity: sumBy(
              actual.filter((ticket) => ticket.jobProductionPlanId === planId),
              signedTicketTons,
            ),
          }
        : [];
    });

    const unmanaged = actual.filter((ticket) => !ticket.jobProductionPlanId);
    const ofJobNumbers = uniq(unmanaged.map((ticket) => ticket.rawJobNumber)).map((jobNumber) => ({
      ...shared,
      key: `${typeId}-job-${jobNumber}`,
      plan: undefined,
      jobNumber,
      quantity: 0,
      acceptedQuantity: sumBy(
        unmanaged.filter((ticket) => ticket.rawJobNumber === jobNumber),
        signedTicketTons,
      ),
    }));

    return [...ofPlans, ...ofJobNumbers];
  });
}
