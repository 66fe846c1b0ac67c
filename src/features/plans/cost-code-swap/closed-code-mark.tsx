import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Plan } from '@features/plans/frame/plan';
import { whyUnable } from '@lib/hauling/who-can-work';
import type { Maybe } from '@lib/values/presence';
import { ProjectCostCodes } from '@records/option-lists/project-cost-codes';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

interface Props {
  plan: Plan;
  costCode: Maybe<RecordOf<'cost-code'>>;
}

/**
 * Marks a cost code to which no new work should be charged, because it is no longer used, or because the plan allows only those of
 * its project. A copy of an earlier plan may have one, and a plan that has got another project.
 */
export const ClosedCodeMark = observer(function ClosedCodeMark({ plan, costCode }: Props) {
  const projectId = plan.isValidatingProjectCostCodes ? plan.projectId : null;
  const ofProject = useService(ProjectCostCodes).forProject(projectId, plan.customerId).value;
  if (!costCode || !OPEN_STATUSES.has(plan.status)) return null;

  const isForeign = !!ofProject?.length && ofProject.every(({ costCodeId }) => costCodeId !== costCode.id);
  const reason = whyUnable(costCode) ?? (isForeign ? 'Not of this project' : undefined);

  return reason ? <Badge tone="red">{reason}</Badge> : null;
});
