import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { uniq } from '@lib/lists/uniq';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { joinPresent } from '@lib/text/join';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { QualityControlRequirements } from '../quality-control/quality-control-requirements';

interface Props {
  plan: SummaryPlan;
  /** Whether the quality-control requirements can be changed. */
  isEditable: boolean;
  className?: string;
}

export const PlanMaterials = observer(function PlanMaterials({ plan, isEditable, className }: Props) {
  const materials = plan.jobProductionPlanMaterialTypes;
  const siteNames = joinPresent(uniq(materials.map((material) => material.materialSite?.name)), ' · ');

  return (
    <div className={cn('min-w-0 space-y-0.5', className)}>
      {materials.length === 0 && <p className="text-ink-muted">No materials</p>}

      {materials.map((material) => (
        <div key={material.id}>
          <p className="flex items-baseline gap-2">
            <span className="line-clamp-2">{material.displayName ?? material.materialType?.displayName}</span>
            {materials.length > 1 && !!material.quantity && (
              <span className="max-w-1/2 shrink-0 truncate text-xs text-ink-muted tabular-nums @2xl:hidden @4xl:inline">
                {formatQuantityIn(material.unitOfMeasure?.abbreviation, material.quantity)}
              </span>
            )}
          </p>
          <QualityControlRequirements {...{ material, isEditable }} />
        </div>
      ))}

      {siteNames && <p className="line-clamp-2 text-xs text-ink-muted">{siteNames}</p>}
    </div>
  );
});
