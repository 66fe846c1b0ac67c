import { useService } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { Indented } from '@features/projects/figures/indented';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { ProjectCostClassification } from '@records/project-items/project-cost-classification';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { LoadedItems } from '@ui/states/loaded-items';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import {
  type Classification,
  ClassificationOptionsLoader,
  type ClassificationType,
} from '../classification-options-loader';
import type { ClassificationDraftProps } from './classification-draft';
import { ClassificationForm } from './classification-form';
import { classificationGroups, type ClassificationNode, externalIdOf } from './classification-tree';

interface Props {
  modelName: ClassificationType;
  brokerId: Maybe<string>;
  classificationNameOrId: string;
  isReadOnly: boolean;
  /** If true, the form for a new classification without a parent is open. */
  isAdding: boolean;
  onAdded: () => void;
}

/** Shows one of the three trees of classifications: the branch's own ones, and those that all branches share. */
export const ClassificationTable = observer(function ClassificationTable(props: Props) {
  const { modelName, brokerId, classificationNameOrId, isReadOnly, isAdding, onAdded } = props;
  const list = useService(ClassificationOptionsLoader).inScopeOptions(modelName, brokerId);
  const { branch } = useService(NavHierarchy);
  const [editing, setEditing] = useState<Pick<ClassificationDraftProps, 'classification' | 'parent'> | null>(
    null,
  );

  const isCost = modelName === 'project-cost-classification';
  const groups = classificationGroups(list.value ?? [], brokerId, classificationNameOrId);
  // A branch can edit only its own classifications. Administrators edit those that all branches share.
  const isOwn = (classification: Classification) => (classification.brokerId ?? '') === (brokerId ?? '');

  const columns: Column<ClassificationNode>[] = [
    {
      header: 'Name',
      cell: ({ classification, depth }) => <Indented depth={depth}>{classification.name}</Indented>,
    },
    {
      header: 'External ID',
      isWideOnly: true,
      hidden: modelName === 'project-resource-classification',
      cell: ({ classification }) => externalIdOf(classification),
    },
    {
      header: 'Default Resource',
      isWideOnly: true,
      hidden: !isCost,
      cell: ({ classification }) =>
        classification instanceof ProjectCostClassification &&
        classification.defaultProjectResourceClassification?.name,
    },
    {
      header: 'Default Unit',
      isWideOnly: true,
      hidden: !isCost,
      cell: ({ classification }) =>
        classification instanceof ProjectCostClassification && classification.defaultUnitOfMeasure?.name,
    },
    {
      header: 'Actions',
      isHeaderHidden: true,
      hidden: isReadOnly,
      align: 'right',
      className: 'w-px',
      cell: ({ classification }) => (
        <span className="flex justify-end gap-1">
          <Btn
            variant="ghost"
            size="sm"
            icon="plus"
            aria-label={joinPresent(['Add beneath', classification.name])}
            onClick={() => setEditing({ parent: classification })}
          />
          {isOwn(classification) && (
            <>
              <Btn
                variant="ghost"
                size="sm"
                icon="edit"
                aria-label={joinPresent(['Edit', classification.name])}
                onClick={() => setEditing({ classification })}
              />
              <DeleteBtn model={classification} />
            </>
          )}
        </span>
      ),
    },
  ];

  const formProps = isAdding ? {} : editing;

  function close() {
    setEditing(null);
    onAdded();
  }

  return (
    <>
      <LoadedItems
        from={mapLoadable(list, () => groups)}
        empty={{
          icon: 'layers',
          title: classificationNameOrId ? 'No classification matches' : 'No classifications yet',
        }}
      >
        {(shown) => (
          <div className="grid grid-cols-1 gap-4">
            {shown.map((group) => (
              <Card
                key={group.brokerId}
                title={group.brokerId ? (branch?.companyName ?? 'This branch') : 'Shared by all branches'}
              >
                <DataTable
                  aria-label={group.brokerId ? 'Of this branch' : 'Shared by all branches'}
                  size="sm"
                  rows={group.classifications}
                  rowKey={({ classification }) => classification.id}
                  columns={columns}
                />
              </Card>
            ))}
          </div>
        )}
      </LoadedItems>
      {formProps && <ClassificationForm {...{ modelName, brokerId }} {...formProps} onClose={close} />}
    </>
  );
});
