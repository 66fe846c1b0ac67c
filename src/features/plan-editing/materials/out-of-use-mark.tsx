import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { unableOf } from '@lib/hauling/who-can-work';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import type { PlanMaterial } from './plan-material';

/** Marks a material that was archived, or whose site has closed. A copy of last year's plan may have one. */
export const OutOfUseMark = observer(function OutOfUseMark({
  plan,
  material: { materialSite, materialType },
}: PlanEditorProps & { material: PlanMaterial }) {
  if (!OPEN_STATUSES.has(plan.status)) return null;

  const texts = unableOf({ Site: materialSite });
  if (materialType?.isArchived) texts.push('Material archived');

  return texts.map((text) => (
    <Badge key={text} tone="red">
      {text}
    </Badge>
  ));
});
