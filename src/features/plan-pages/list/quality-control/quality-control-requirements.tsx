import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import type {
  SummaryPlanMaterial,
  SummaryQualityControlRequirement,
} from '@features/plans/summary/records/summary-materials';
import { joinPresent } from '@lib/text/join';
import { ClassificationOptions } from '@records/option-lists/classification-options';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { QualityControlRequirementNote, REQUIREMENT } from './quality-control-requirement-note';

interface Props {
  material: SummaryPlanMaterial;
  isEditable: boolean;
}

/** The tests that one material of a plan must pass. */
export const QualityControlRequirements = observer(function QualityControlRequirements({
  material,
  isEditable,
}: Props) {
  const summaries = useService(JobProductionPlanSummaryService);
  const [edited, setEdited] = useState<SummaryQualityControlRequirement | null>(null);

  function reloadPlan() {
    if (material.jobProductionPlanId)
      summaries.fetchJobProductionPlanSummaryTask.start(material.jobProductionPlanId);
  }

  return (
    <div className="flex flex-wrap items-center gap-1 py-0.5 empty:hidden">
      {material.jobProductionPlanMaterialTypeQualityControlRequirements.map((requirement) => (
        <Badge
          key={requirement.id}
          size={isEditable ? 'sm' : 'xs'}
          tone="purple"
          icon="flask"
          onClick={isEditable ? () => setEdited(requirement) : undefined}
        >
          {joinPresent([requirement.qualityControlClassificationName, requirement.note], ': ')}
        </Badge>
      ))}

      {isEditable && <AddRequirement material={material} afterSave={reloadPlan} />}
      {edited && (
        <QualityControlRequirementNote
          requirement={edited}
          afterSave={reloadPlan}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  );
});

const AddRequirement = observer(function AddRequirement({
  material,
  afterSave,
}: {
  material: SummaryPlanMaterial;
  afterSave: () => void;
}) {
  const store = useService(Store);
  const branchId = material.jobProductionPlan?.customer?.brokerId;
  const classifications = useService(ClassificationOptions).qualityControlOfBranch(branchId).value ?? [];

  const requiredIds = material.jobProductionPlanMaterialTypeQualityControlRequirements.map(
    (requirement) => requirement.qualityControlClassificationId,
  );
  const offered = classifications.filter(({ id }) => !requiredIds.includes(id));

  const addTask = useTask({ policy: 'drop' }, function* (qualityControlClassificationId: string) {
    yield* saveValues(store.create(REQUIREMENT), {
      jobProductionPlanMaterialTypeId: material.id,
      qualityControlClassificationId,
    });
    afterSave();
  });

  return (
    <Menu
      placement="bottom start"
      trigger={
        <Btn
          size="xs"
          icon="plus"
          className="relative"
          isDisabled={offered.length === 0}
          isPending={addTask.isRunning}
        >
          Requirement
        </Btn>
      }
    >
      {offered.map(({ id, name }) => (
        <MenuItem key={id} onClick={() => addTask.start(id)}>
          {name ?? ''}
        </MenuItem>
      ))}
    </Menu>
  );
});
