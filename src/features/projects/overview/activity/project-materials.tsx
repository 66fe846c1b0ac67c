import { useService } from '@core/services/use-service';
import { isListed } from '@data/loading/record-list';
import { useQueryAll } from '@data/loading/use-query-all';
import { Store } from '@data/store/store';
import { ProjectMaterialTypeForm } from '@features/projects/materials/project-material-type-form';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** The materials that a project uses, and who supplies them. */
export const ProjectMaterials = observer(function ProjectMaterials({ projectId }: { projectId: string }) {
  const store = useService(Store);
  const [isAdding, setIsAdding] = useState(false);

  const load = useQueryAll('project-material-type', {
    filter: { project: projectId },
    include: 'project,material-type,material-type.material-supplier',
  });
  const materials = store
    .peekAll('project-material-type')
    .filter((each) => each.projectId === projectId && isListed(each));

  return (
    <Card
      title="Materials"
      icon="material-type"
      actions={
        <Btn size="sm" icon="plus" onClick={() => setIsAdding(true)}>
          Add Materials
        </Btn>
      }
    >
      <LoadedList
        aria-label="Materials"
        from={load}
        items={sortBy(materials, ({ materialType }) => materialType?.name)}
        empty={{
          title: 'No materials yet',
          description: 'Add what the project hauls or places, so that its plans offer that first.',
          isCompact: true,
        }}
      >
        {(material) => (
          <ListItem
            title={material.materialType?.displayName ?? material.materialType?.name ?? 'Unnamed material'}
            subtitle={material.materialType?.materialSupplier?.name}
            actions={<DeleteBtn model={material} confirmationLabel="Remove Material" />}
          />
        )}
      </LoadedList>

      {isAdding && (
        <ProjectMaterialTypeForm
          projectId={projectId}
          takenIds={materials.map((each) => each.materialTypeId)}
          onClose={() => setIsAdding(false)}
        />
      )}
    </Card>
  );
});
