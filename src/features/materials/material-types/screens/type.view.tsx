import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { MixDesigns } from '@features/materials/mix-designs/mix-designs';
import { sortBy } from '@lib/lists/sort-by';
import { isBlank } from '@lib/values/presence';
import { type MaterialType, START_SITE_TYPES } from '@records/materials/material-type';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Heading } from '@ui/layout/heading';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { subTypesOf } from '../type-tree';
import { Unavailabilities } from '../unavailabilities';
import { MaterialTypeRoute } from './material-type.route';

export const MaterialTypeView = observer(function MaterialTypeView() {
  const { modelTask, supplierId } = useRoute(MaterialTypeRoute);
  const { isManagerOfMaterialSupplier, isMemberOfBranch, isAdmin } = useService(SessionUser);

  const archiveTask = useTask({ policy: 'drop' }, function* (type: MaterialType) {
    yield* trySave(type, { isSoftDeleted: !type.isSoftDeleted });
  });

  // A generic type belongs to all suppliers, so the staff of one cannot edit it.
  const canEditType = (type: MaterialType) =>
    type.hasMaterialSupplier ? isManagerOfMaterialSupplier : isAdmin;

  return (
    <RecordPage
      from={modelTask}
      title="Material Type"
      icon="material-type"
      header={(type) => ({
        title: type.displayName || type.name,
        subtitle: type.ancestry,
        status: type.isSoftDeleted && <Badge>Archived</Badge>,
        actions: canEditType(type) && (
          <BtnLinkTo to="~material-types.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
        menu: canEditType(type) && (
          <>
            <MenuItem icon="archive" onClick={() => archiveTask.start(type)}>
              {type.isSoftDeleted ? 'Restore' : 'Archive'}
            </MenuItem>
            {type.canDelete && (
              <MenuItem
                link={{
                  to: supplierId ? '~material-types.show.edit.destroy' : '~material-types.show.destroy',
                }}
                icon="trash-alt"
                isDestructive
              >
                Delete
              </MenuItem>
            )}
          </>
        ),
      })}
    >
      {(type) => {
        const subTypes = subTypesOf(type, { supplierId, includesArchived: false });

        return (
          <>
            <Card title="Details">
              <CardRow label="Supplier" valueIfBlank="Generic">
                {type.materialSupplier?.name}
              </CardRow>
              {Object.entries(factsOf(type)).map(
                ([label, value]) =>
                  !isBlank(value) && (
                    <CardRow key={label} label={label}>
                      {value}
                    </CardRow>
                  ),
              )}
            </Card>

            {subTypes.length > 0 && (
              <Card title="Sub types">
                <List aria-label="Sub types">
                  {subTypes.map((each) => (
                    <ListItem
                      key={each.id}
                      link={{ to: '~material-types.show', params: { material_type_id: each.id } }}
                      title={each.displayName || each.name}
                      aside={each.externalMaterialTypeId}
                    />
                  ))}
                </List>
              </Card>
            )}

            <Unavailabilities materialType={type} canEdit={canEditType(type) || isMemberOfBranch} />

            <section className="grid gap-3">
              <Heading className="text-base font-semibold">Mix designs</Heading>
              <MixDesigns materialType={type} canEdit={canEditType(type)} />
            </section>
          </>
        );
      }}
    </RecordPage>
  );
});

function factsOf(type: MaterialType) {
  return {
    'Parent type': type.parentMaterialType?.displayName,
    'Hauled from': START_SITE_TYPES.find(({ value }) => value === type.startSiteType)?.label,
    'External ID': type.externalMaterialTypeId,
    'Pounds per cubic foot': type.lbsPerCubicFoot,
    Description: type.description,
    'Supplied by': namesOf(type.supplyMaterialSites),
    'Taken in by': namesOf(type.dumpMaterialSites),
  };
}

function namesOf(sites: MaterialType['supplyMaterialSites']): string {
  return sortBy(sites, 'name')
    .map(({ name }) => name)
    .join(', ');
}
