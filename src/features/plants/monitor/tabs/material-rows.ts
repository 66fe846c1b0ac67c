import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import type { ChartPlan, PlannedMovement } from '../records/chart-plan';
import type { ChartMaterialType } from '../records/chart-references';
import type { ChartTicket } from '../records/chart-ticket';

/** A row of the materials table. Its tons are positive if they arrive at the site, and negative if they leave it. */
export interface MaterialRow {
  key: string;
  /** Undefined for tickets that belong to no plan. */
  plan: ChartPlan | undefined;
  jobNumber: string;
  materialType: ChartMaterialType | undefined;
  quantity: number;
  acceptedQuantity: number;
  /** Whether some tickets in the row name a material that their plan does not list. */
  hasTransactionsForUnplannedMaterialTypes: boolean;
}

/** The fields of a site's day that the rows need. */
interface Day {
  readonly movements: readonly PlannedMovement[];
  readonly tickets: readonly ChartTicket[];
  typeOf(id: string): ChartMaterialType | undefined;
  planOf(id: string | null): ChartPlan | undefined;
  signedMovementTons(movement: PlannedMovement): number;
  signedTicketTons(ticket: ChartTicket): number;
}

const matchOf = (ticket: ChartTicket) => ticket.mostLikelyMatchingPlannedMaterialType?.id;

/** Returns a row for each material of each plan. Tickets without a plan get a row for each job number of the scale. */
export function materialRows(day: Day): MaterialRow[] {
  const { movements, tickets } = day;
  const typeIds = uniq(
    compact([...movements.map((movement) => movement.material_type_id?.toString()), ...tickets.map(matchOf)]),
  );
  // A ticket may name a material that its plan does not list, so the tickets' plans are needed as well.
  const planIds = uniq([
    ...movements.map((movement) => movement.job_production_plan_id),
    ...compact(tickets.map((ticket) => ticket.jobProductionPlanId)),
  ]);

  return typeIds.flatMap((typeId) => {
    const planned = movements.filter((movement) => String(movement.material_type_id) === typeId);
    const actual = tickets.filter((ticket) => matchOf(ticket) === typeId);
    const shared = {
      materialType: day.typeOf(typeId),
      hasTransactionsForUnplannedMaterialTypes: actual.some((ticket) => ticket.materialTypeId !== typeId),
    };

    const ofPlans = planIds.flatMap((planId) => {
      const ofPlan = planned.filter((movement) => movement.job_production_plan_id === planId);
      const hauled = actual.filter((ticket) => planId && ticket.jobProductionPlanId === planId);
      const plan = day.planOf(planId);

      return ofPlan.length + hauled.length > 0
        ? {
            ...shared,
            key: `${typeId}-${planId ?? ''}`,
            plan,
            jobNumber: plan?.jobNumber ?? '',
            quantity: sumBy(ofPlan, (movement) => day.signedMovementTons(movement)),
            acceptedQuantity: sumBy(hauled, (ticket) => day.signedTicketTons(ticket)),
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
        (ticket) => day.signedTicketTons(ticket),
      ),
    }));

    return [...ofPlans, ...ofJobNumbers];
  });
}
