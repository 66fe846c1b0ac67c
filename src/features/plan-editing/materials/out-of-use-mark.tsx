import { useService } from '@core/services/use-service';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { unableOf } from '@lib/hauling/who-can-work';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { expectedStartAt } from '@records/plans/plan-start';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import type { PlanMaterial } from './plan-material';

/**
 * Marks a material that was archived or is not available on the plan's day, or whose site has closed. A copy of an earlier plan may
 * have one.
 */
export const OutOfUseMark = observer(function OutOfUseMark({
  plan,
  material: { materialSite, materialType },
}: PlanEditorProps & { material: PlanMaterial }) {
  const options = useService(MaterialTypeOptions);
  if (!OPEN_STATUSES.has(plan.status)) return null;

  const texts = unableOf({ Site: materialSite });
  if (materialType?.isArchived) texts.push('Material archived');
  if (options.isUnavailableAt(materialType?.id, expectedStartAt(plan))) texts.push('Material unavailable');

  return texts.map((text) => (
    <Badge key={text} tone="red">
      {text}
    </Badge>
  ));
});
