import { derived } from '@core/reactive/derived';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { PlanLink } from '@features/crews/schedules/plan-link';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { formatOwnJobSiteStart, formatStartTime } from '@records/plans/plan-start';
import { isOpenAndOnHold } from '@records/plans/status/setback-of';
import { Badge } from '@ui/badges/badge';
import { Card, CardBody } from '@ui/cards/card';
import { Heading } from '@ui/layout/heading';
import { OnceNearView } from '@ui/scrolling/once-near-view';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { Assignments } from './assignments';
import { RequirementSlot } from './requirement-slot';

const CARD_HEIGHT = 240;

interface Props {
  plans: readonly CrewPlan[];
  assignments: Assignments;
}

/** Shows a card for each plan below its day, with a place for each person and machine that it needs. */
export const PlanCrews = observer(function PlanCrews({ plans, assignments }: Props) {
  return (
    <div className="grid grid-cols-1 gap-5">
      {[...groupToMap(plans, ({ startOn }) => startOn ?? '')].map(([day, ofDay]) => (
        <section key={day} aria-label={formatDay(day, 'dddd, MMM D')} className="grid grid-cols-1 gap-3">
          <Heading className="text-sm font-semibold">{formatDay(day, 'dddd, MMM D')}</Heading>
          <div className="grid grid-cols-1 items-start gap-3 lg:grid-cols-2 min-[120rem]:grid-cols-3">
            {ofDay.map((plan) => (
              <OnceNearView key={plan.id} height={CARD_HEIGHT}>
                <PlanCrew {...{ plan, assignments }} />
              </OnceNearView>
            ))}
          </div>
        </section>
      ))}
    </div>
  );
});

const byClassification = (requirements: readonly AssignableRequirement[]) =>
  sortBy(
    requirements,
    (each) => each.resourceClassification?.name,
    ({ id }) => Number(id),
  );

const PlanCrew = observer(function PlanCrew({
  plan,
  assignments,
}: {
  plan: CrewPlan;
  assignments: Assignments;
}) {
  const { crewType } = assignments.props.scheduler.props.screen;
  const requirements = [
    ...(crewType === 'equipment' ? [] : byClassification(plan.laborRequirements)),
    ...(crewType === 'labor' ? [] : byClassification(plan.equipmentRequirements)),
  ];
  const openCount = requirements.filter(({ isAssigned }) => !isAssigned).length;
  const clashingCount = derived(
    () => requirements.filter((each) => assignments.clashesOf(each).length > 0).length,
  );

  return (
    <Card
      title={<PlanLink plan={plan} />}
      subtitle={
        <Facts
          of={[
            formatStartTime(plan) || 'No start time',
            formatOwnJobSiteStart(plan),
            plan.jobNumber,
            plan.planner?.name,
            plan.businessUnit?.companyName,
          ]}
        />
      }
      actions={
        <div className="flex items-center gap-2">
          {clashingCount > 0 && <Badge tone="red">{clashingCount} not free</Badge>}
          {openCount > 0 && <Badge tone="yellow">{openCount} open</Badge>}
          {isOpenAndOnHold(plan) && <Badge tone="red">On hold</Badge>}
          <StatusBadge status={plan.status} />
        </div>
      }
    >
      <CardBody className="grid grid-cols-[repeat(auto-fill,minmax(8.75rem,1fr))] gap-2">
        {requirements.map((requirement) => (
          <RequirementSlot key={requirement.clientId} {...{ requirement, assignments }} />
        ))}
      </CardBody>
    </Card>
  );
});
