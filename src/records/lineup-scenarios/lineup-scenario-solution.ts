import { belongsTo, dateTime, list, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { mean } from '@lib/numbers/statistics';

export interface Assignment {
  lineup_job_schedule_shift_id: string | number;
  trucker_id: string | number;
  cost: number;
}

export interface TruckerAssignments {
  trucker_id: string | number;
  trucker_company_name: string;
  assignment_count: number;
}

/** The truckers that the server proposes for the shifts of a scenario. Save a new one to get another proposal. */
export class LineupScenarioSolution extends record('lineup-scenario-solution', {
  status: string({ readOnly: true }),
  cost: number({ readOnly: true }),
  assignments: list<Assignment>({ readOnly: true }),
  truckerAssignmentsSummary: list<TruckerAssignments>({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  solvedAt: dateTime({ readOnly: true }),

  lineupScenario: belongsTo('lineup-scenario', { inverse: 'lineupScenarioSolutions' }),
}) {
  get isInfeasible(): boolean {
    return this.status === 'infeasible';
  }

  get isSolving(): boolean {
    return !this.solvedAt;
  }

  get hasAssignments(): boolean {
    return this.assignments.length > 0;
  }

  get hasTruckerAssignmentsSummary(): boolean {
    return this.truckerAssignmentsSummary.length > 0;
  }

  /** The truckers that get at least one shift. */
  get assignedTruckersAssignmentSummary(): TruckerAssignments[] {
    return this.truckerAssignmentsSummary.filter((trucker) => trucker.assignment_count > 0);
  }

  get averageCostPerAssignment(): number | null {
    return mean(this.assignments.map(({ cost }) => cost));
  }

  get zeroCostAssignments(): Assignment[] {
    return this.assignments.filter(({ cost }) => cost === 0);
  }
}
