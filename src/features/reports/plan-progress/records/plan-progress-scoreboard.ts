import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { isCountedTicket, quantityIn, tonsOf } from '@lib/hauling/tickets';
import { computeStartAt } from '@records/plans/plan-start';

/** The start of a plan, which the summary does not have. */
export class ScoredPlanStart extends lightCopy('plan-progress-scoreboard', 'job-production-plan', [
  'startOn',
  'startTime',
  'timeZoneId',
]) {
  get startAtComputed(): Date | null {
    return computeStartAt(this);
  }
}

const TICKETS = 'job-production-plan.progress-scoreboard';
const USUAL_TONS_PER_LOAD = 20;

export class ScoreboardPlanOfTicket extends lightCopy(TICKETS, 'job-production-plan', ['tonsPerCycle']) {}

export class ScoreboardTicketOfPlan extends lightCopy(
  TICKETS,
  'material-transaction',
  ['status', 'isVoided'],
  {
    jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
    materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', { sync: true }),
  },
) {
  get isCounted(): boolean {
    return isCountedTicket(this);
  }

  get tons(): number {
    return Math.max(0, tonsOf(this.materialUnitOfMeasureQuantities)) || this.tonsViaLoads;
  }

  /** The usual tons of the ticket's loads. They count if nothing was weighed. */
  get tonsViaLoads(): number {
    const loads = quantityIn('Load', this.materialUnitOfMeasureQuantities);

    return loads * (this.jobProductionPlan?.tonsPerCycle ?? 0) || USUAL_TONS_PER_LOAD;
  }
}

export class ScoreboardQuantityOfTicket extends lightCopy(
  TICKETS,
  'material-unit-of-measure-quantity',
  ['quantity'],
  {
    unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
  },
) {}

export class ScoreboardUnitOfTicket extends lightCopy(TICKETS, 'unit-of-measure', ['name']) {}
