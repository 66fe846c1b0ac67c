import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

interface SchedulablePlan {
  readonly isTemplate: Maybe<boolean>;
  readonly customerId: Maybe<string>;
  readonly startOn: Maybe<Day>;
  readonly isNightJob: boolean;
  readonly projectManagerId: Maybe<string>;
  readonly plannerId: Maybe<string>;
  readonly businessUnitId: Maybe<string>;
  readonly colorHex: Maybe<string>;
  readonly laborRequirements: readonly unknown[];
  readonly equipmentRequirements: readonly unknown[];
}

export interface PlanNarrowing {
  customerId: string;
  startOn: Day;
  endOn: Day;
  /** If one of these choices is blank, it hides nothing. */
  projectManagerId: string;
  plannerId: string;
  businessUnit: string;
  colorHex: string;
  /** "night", or "all". Any other value shows the plans by day. */
  selectedWindow: string;
  crewType: string;
}

const allows = (chosen: string, value: Maybe<string>) => !chosen || value === chosen;

/** Returns true if the crew calendar shows the plan. A plan without a start time shows on its day. */
export function isShown(plan: SchedulablePlan, by: PlanNarrowing): boolean {
  const { selectedWindow: window, crewType } = by;

  return (
    !plan.isTemplate &&
    plan.customerId === by.customerId &&
    !!plan.startOn &&
    by.startOn <= plan.startOn &&
    plan.startOn <= by.endOn &&
    allows(by.projectManagerId, plan.projectManagerId) &&
    (!window || window === 'all' || plan.isNightJob === (window === 'night')) &&
    allows(by.businessUnit, plan.businessUnitId) &&
    allows(by.plannerId, plan.plannerId) &&
    allows(by.colorHex, plan.colorHex) &&
    (crewType !== 'equipment' || plan.equipmentRequirements.length > 0) &&
    (crewType !== 'labor' || plan.laborRequirements.length > 0)
  );
}
