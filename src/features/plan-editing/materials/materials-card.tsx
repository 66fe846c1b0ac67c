import { useService } from '@core/services/use-service';
import { type Flow, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import type { PlanEditorProps } from '@features/plan-editing/editor/plan-editor';
import { PlanParts } from '@features/plan-editing/editor/plan-parts';
import { joinPresent } from '@lib/text/join';
import { sortedJobProductionPlanMaterialTypes } from '@records/plans/materials/sorted-job-production-plan-material-types';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardSubheading } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Confirm } from '@ui/overlays/confirm';
import { MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MaterialDialog } from './editor/material-dialog';
import type { MaterialSource } from './editor/material-form';
import { fetchMaterialHistory, reusableMaterials } from './material-history';
import { NearbyMaterialSites } from './nearby-material-sites';
import { materialName, materialQuantity, type PlanMaterial } from './plan-material';
import { removeMaterial } from './remove-material';

export const MaterialsCard = observer(function MaterialsCard({ plan }: PlanEditorProps) {
  const parts = useService(PlanParts);
  const materials = parts.materials(plan.id);
  const [editing, setEditing] = useState<MaterialSource | null>(null);

  const history = useComputedTask([plan.id, plan.jobNumber, plan.jobName, plan.jobSiteId], () =>
    fetchMaterialHistory(plan),
  );
  const reusable = materials.value ? reusableMaterials(history.value ?? [], materials.value) : [];

  return (
    <>
      <Card
        title="Materials"
        shouldAnimate={false}
        actions={
          <Btn size="sm" icon="plus" onClick={() => setEditing({})}>
            Add Material
          </Btn>
        }
      >
        <LoadedList
          aria-label="Materials"
          from={materials}
          items={sortedJobProductionPlanMaterialTypes(parts.segments(plan.id).value, materials.value)}
          empty={{
            title: 'No materials yet',
            description: 'Say what is hauled, and from or to which site.',
            isCompact: true,
          }}
        >
          {(material) => (
            <MaterialRow plan={plan} material={material} onEdit={() => setEditing({ material })} />
          )}
        </LoadedList>

        {reusable.length > 0 && <CardSubheading title="Used on this job before" />}
        {reusable.length > 0 && (
          <List aria-label="Used on this job before" size="xs">
            {reusable.map((template) => (
              <ListItem
                key={template.id}
                title={materialName(template)}
                subtitle={template.materialSite?.name}
                actions={
                  <Btn
                    variant="ghost"
                    icon="plus"
                    aria-label={`Use ${materialName(template)}`}
                    tooltip=""
                    onClick={() => setEditing({ template })}
                  >
                    Use
                  </Btn>
                }
              />
            ))}
          </List>
        )}
      </Card>

      {editing && <MaterialDialog plan={plan} {...editing} onClose={() => setEditing(null)} />}
    </>
  );
});

interface RowProps extends PlanEditorProps {
  material: PlanMaterial;
  onEdit: () => void;
}

const MaterialRow = observer(function MaterialRow({ plan, material, onEdit }: RowProps) {
  const confirm = useService(Confirm);
  const [isShowingNearby, setIsShowingNearby] = useState(false);
  const name = materialName(material);

  // The row goes as soon as its material does, and the site must still be tidied up after it.
  const removeTask = useTask(function* (): Flow {
    if (yield* confirm.ask({ title: `Remove ${name}?`, confirmLabel: 'Remove', isDestructive: true })) {
      yield* unlinked(() => spawn(plan, () => removeMaterial(plan, material)));
    }
  });

  return (
    <>
      <ListItem
        title={name}
        subtitle={joinPresent([material.materialSite?.name, material.defaultCostCode?.label], ' · ')}
        onClick={onEdit}
        aside={
          <>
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
            <MenuItem icon="map-marker" isDisabled={!plan.jobSite} onClick={() => setIsShowingNearby(true)}>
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
