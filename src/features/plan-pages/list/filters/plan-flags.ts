import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { uniq } from '@lib/lists/uniq';
import { isPatching } from '@records/plans/is-patching';
import type { IconSource } from '@ui/icons/icon';

interface PlanFlag {
  readonly title: string;
  /** The flag's name in the address. */
  readonly attribute: string;
  readonly icon: IconSource;
  /** If true, the flag finds the plans that do not have what its title names. */
  readonly isNegated?: boolean;
  readonly holdsFor: (plan: SummaryPlan) => boolean;
}

type Test = PlanFlag['holdsFor'];

function flag(
  title: string,
  attribute: string,
  holdsFor: Test,
  icon: IconSource = 'check-circle',
): PlanFlag[] {
  return [{ title, attribute, icon, holdsFor }];
}

function withOrWithout(title: string, has: Test): PlanFlag[] {
  return [
    {
      title,
      attribute: `hasNot${title}`,
      icon: 'times-circle',
      isNegated: true,
      holdsFor: (plan) => !has(plan),
    },
    ...flag(title, `has${title}`, has),
  ];
}

/** The options of one group exclude each other. */
export const PLAN_FLAG_GROUPS: readonly (readonly PlanFlag[])[] = [
  flag('Unaccepted shifts', 'hasUnacceptedShifts', (plan) =>
    plan.liveShifts.some((shift) => !shift.isAccepted),
  ),
  flag('Prevailing Wage Job', 'isPrevailingWage', (plan) => !!plan.isPrevailingWage),
  flag('Unapproved Time Cards', 'hasUnapprovedTimeCards', (plan) =>
    plan.liveShifts.some(({ timeCardStatusStatus: status }) => !!status && status !== 'approved'),
  ),
  withOrWithout('Materials', (plan) => plan.jobProductionPlanMaterialTypes.length > 0),
  withOrWithout('Shifts', (plan) => plan.liveShifts.length > 0),
  flag(
    'Not Dispatched',
    'hasNotDispatchedShifts',
    (plan) => plan.liveShifts.some((shift) => !shift.isAccepted && !shift.isOffered),
    'spinner',
  ),
  withOrWithout('Drivers', (plan) => plan.liveShifts.some((shift) => shift.acceptedDriverId)),
  flag('Not Patching', 'notPatching', (plan) => !isPatching(plan), 'times-circle'),
  flag(
    'Single Base Material Type',
    'isSingleBaseMaterialType',
    (plan) => uniq(plan.materialTypes.map((type) => type.baseQualifiedName)).length === 1,
    'times-circle',
  ),
];

export const PLAN_FLAGS = PLAN_FLAG_GROUPS.flat();
