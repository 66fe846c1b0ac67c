import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { unableOf } from '@lib/hauling/who-can-work';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import type { PlanMaterial } from './plan-material';

/** Marks a material whose site has closed: the plan may be a copy of last year's. */
export const ClosedSiteMark = observer(function ClosedSiteMark({
  plan,
  material,
}: PlanEditorProps & { material: PlanMaterial }) {
  if (!OPEN_STATUSES.has(plan.status)) return null;

  return unableOf({ Site: material.materialSite }).map((text) => (
    <Badge key={text} tone="red">
      {text}
    </Badge>
  ));
});
