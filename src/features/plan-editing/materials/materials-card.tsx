import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { sortedJobProductionPlanMaterialTypes } from '@records/plans/materials/sorted-job-production-plan-material-types';
import { Btn } from '@ui/buttons/btn';
import { Card, CardSubheading } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MaterialDialog } from './editor/material-dialog';
import type { MaterialSource } from './editor/material-form';
import { fetchMaterialHistory, reusableMaterials } from './material-history';
import { MaterialRow } from './material-row';
import { materialName } from './plan-material';

export const MaterialsCard = observer(function MaterialsCard({ plan }: PlanEditorProps) {
  const parts = useService(PlanParts);
  const materials = parts.materials(plan.id);
  const [editing, setEditing] = useState<MaterialSource | null>(null);

  const history = useComputedTask([plan.id, plan.jobNumber, plan.jobName, plan.jobSiteId, plan.startOn], () =>
    fetchMaterialHistory(plan),
  );
  const reusable = materials.value ? reusableMaterials(plan, history.value ?? [], materials.value) : [];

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
