import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { joinPresent } from '@lib/text/join';
import { latLngOfSite } from '@platform/maps/geometry';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { Confirm } from '@ui/overlays/confirm';
import { MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { NearbyMaterialSites } from './nearby-material-sites';
import { OutOfUseMark } from './out-of-use-mark';
import { materialName, materialQuantity, type PlanMaterial, segmentsOf } from './plan-material';
import { removeMaterial } from './remove-material';

interface RowProps extends PlanEditorProps {
  material: PlanMaterial;
  onEdit: () => void;
}

export const MaterialRow = observer(function MaterialRow({ plan, material, onEdit }: RowProps) {
  const confirm = useService(Confirm);
  const parts = useService(PlanParts);
  const [isShowingNearby, setIsShowingNearby] = useState(false);
  const name = materialName(material);

  // This goes on after the row has disappeared with its material, because the material's site may have to be removed, too.
  const removeTask = useTask(function* (): Flow {
    const hasSegments = segmentsOf(plan, material).length > 0;
    const { value: materials = [] } = parts.materials(plan.id);
    const { materialSite: site } = material;
    const isLastOfSite =
      !!site && materials.every((other) => other === material || other.materialSite !== site);
    const isLastOfStart = isLastOfSite && site === plan.startSite;

    const question = {
      title: `Remove ${name}?`,
      message: joinPresent([
        hasSegments && 'The plan’s segments stay, and go on asking the plant for it.',
        isLastOfStart && `Unless you keep ${site.name ?? 'its site'}, the plan will start at its job site.`,
        (hasSegments || isLastOfStart) &&
          'To put another material in its place, edit it instead. The start site and the cost code then stay.',
      ]),
      confirmLabel: 'Remove',
      isDestructive: true,
    };
    const answer = isLastOfSite
      ? yield* confirm.choose({ ...question, alternativeLabel: 'Remove and Keep Site' })
      : yield* confirm.ask(question);
    if (answer)
      yield* toTheEnd(plan, () => removeMaterial(plan, material, { keepsSite: answer === 'alternative' }));
  });

  return (
    <>
      <ListItem
        title={name}
        subtitle={joinPresent([material.materialSite?.name, material.defaultCostCode?.label], ' · ')}
        onClick={onEdit}
        aside={
          <>
            <OutOfUseMark plan={plan} material={material} />
            {material.jobProductionPlanMaterialTypeQualityControlRequirements.map((requirement) => (
              <Badge key={requirement.clientId} icon="flask">
                {requirement.qualityControlClassificationName}
              </Badge>
            ))}
            <span className="font-medium text-ink tabular-nums">{materialQuantity(material)}</span>
          </>
        }
        menu={
          <>
            <MenuItem icon="edit" onClick={onEdit}>
              Edit
            </MenuItem>
            <MenuItem
              icon="map-marker"
              isDisabled={!latLngOfSite(plan.jobSite)}
              onClick={() => setIsShowingNearby(true)}
            >
              Nearby Sites
            </MenuItem>
            <MenuItem
              icon="trash-alt"
              isDestructive
              isDisabled={!material.canDelete}
              onClick={removeTask.start}
            >
              Remove
            </MenuItem>
          </>
        }
      />

      {isShowingNearby && plan.jobSite && (
        <NearbyMaterialSites
          jobSite={plan.jobSite}
          material={material}
          onClose={() => setIsShowingNearby(false)}
        />
      )}
    </>
  );
});
