import { isSameValue } from '@core/reactive/is-same-value';
import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { useTask } from '@core/views/use-task';
import { useNewRecord } from '@data/persistence/use-new-record';
import { Store } from '@data/store/store';
import { bestDesignIdOf, createMatch } from '@features/materials/mix-designs/mix-design-match';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { MaterialType } from '@records/materials/material-type';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { ListSection } from '@ui/lists/list-section';
import { MenuItem } from '@ui/overlays/menu';
import { LoadedItems } from '@ui/states/loaded-items';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { NewSubTypeDialog } from './type-form';
import { groupsByParent, type SubTypeFilter, subTypesOf, topLevelTypes } from './type-tree';

interface TreeOptions extends SubTypeFilter {
  canEdit: boolean;
  expandsAll?: boolean;
  /** The sites for which a row looks up the mix design that applies. */
  siteIds?: readonly string[];
}

interface Props extends TreeOptions {
  from: Loadable<readonly MaterialType[]>;
  /** Lists all types one below the other, and not as a tree. */
  isFlat?: boolean;
}

export const MaterialTypeList = observer(function MaterialTypeList({ from, isFlat, ...options }: Props) {
  const types = from.value?.filter(
    (type) => !type.isNew && (options.includesArchived || !type.isSoftDeleted),
  );

  return (
    <LoadedItems
      from={from}
      items={types}
      empty={{
        icon: 'material-type',
        title: 'No material types',
        description: 'A material type is something that plants and quarries sell, or that jobs haul away.',
      }}
    >
      {(items) => {
        const top = isFlat ? items : topLevelTypes(items, !!options.supplierId);
        const groups = !isFlat && options.supplierId ? groupsByParent(top) : [];
        const ungrouped = groups.length > 0 ? top.filter((type) => !type.parentMaterialTypeId) : top;

        return (
          <List aria-label="Material types" size="sm">
            {ungrouped.map((type) => (
              <TypeRow key={type.id} type={type} options={options} />
            ))}
            {groups.map(([id, members]) => (
              <ListSection key={id} title={members[0]?.parentMaterialType?.displayName}>
                {members.map((type) => (
                  <TypeRow key={type.id} type={type} options={options} />
                ))}
              </ListSection>
            ))}
          </List>
        );
      }}
    </LoadedItems>
  );
});

interface RowProps {
  type: MaterialType;
  options: TreeOptions;
  ancestors?: readonly string[];
}

const INDENTS = ['', 'pl-10', 'pl-16', 'pl-22'];

// The inner function is called `Row`. If it were called `TypeRow` too, the rows beneath would use it without the `observer`.
const TypeRow = observer(function Row({ type, options, ancestors = [] }: RowProps): ReactNode {
  const [isOpen, setOpen] = useState<boolean>();
  const newType = useNewRecord('material-type');
  const design = useApplicableDesign(type, options.siteIds);

  const name = type.displayName || (type.name ?? '');
  // Wrong data may make a type its own ancestor. Without this check, the tree would never end.
  const subTypes = ancestors.includes(type.id) ? [] : subTypesOf(type, options);
  const isExpanded = isOpen ?? options.expandsAll ?? false;

  return (
    <>
      <ListItem
        link={{ to: '~material-types.show', params: { material_type_id: type.id } }}
        title={name}
        subtitle={<Facts of={[type.externalMaterialTypeId, design.text]} />}
        aside={type.isSoftDeleted && <Badge>Archived</Badge>}
        className={INDENTS[Math.min(ancestors.length, INDENTS.length - 1)]}
        actions={
          subTypes.length > 0 && (
            <Btn
              size="sm"
              variant="ghost"
              icon={isExpanded ? 'chevron-down' : 'chevron-right'}
              aria-expanded={isExpanded}
              aria-label={`Types of ${name}`}
              onClick={() => setOpen(!isExpanded)}
            >
              {subTypes.length}
            </Btn>
          )
        }
        menu={
          <>
            <MenuItem icon="search" onClick={design.find}>
              Which mix design applies now?
            </MenuItem>
            {options.canEdit && (
              <MenuItem
                icon="plus"
                onClick={() =>
                  newType.open({
                    parentMaterialTypeId: type.id,
                    materialSupplierId: options.supplierId || type.materialSupplierId,
                    startSiteType: type.startSiteType,
                  })
                }
              >
                New Sub Type
              </MenuItem>
            )}
          </>
        }
      />

      {isExpanded &&
        subTypes.map((each) => (
          <TypeRow key={each.id} type={each} options={options} ancestors={[...ancestors, type.id]} />
        ))}

      {newType.record && (
        <NewSubTypeDialog
          type={newType.record}
          parentName={name}
          onDone={(saved) => {
            newType.close();
            if (saved) setOpen(true);
          }}
        />
      )}
    </>
  );
});

/** Finds the mix design that applies at some sites now. It sends the request when the user asks for it. */
function useApplicableDesign(type: MaterialType, siteIds: readonly string[] = []) {
  const store = useService(Store);
  const clock = useService(Clock);

  const findTask = useTask(
    { policy: 'restartable', captureErrors: true },
    function* (materialSiteIds: readonly string[]) {
      const match = createMatch(store, { materialTypeId: type.id, materialSiteIds, asOf: clock.now() });
      try {
        yield* match.save();
      } finally {
        if (match.isNew) match.rollback();
      }

      // If two designs have the same precedence, the later one in the server's list applies.
      const id = bestDesignIdOf({
        materialMixDesignsDetails: match.materialMixDesignsDetails.toReversed(),
      });
      const best = id && (yield* store.find('material-mix-design', id));
      return best
        ? `Mix design: ${best.description || 'without a description'}`
        : 'No mix design applies now';
    },
  );

  const [failure] = findTask.serverErrors;
  const outcome: Maybe<string> = findTask.isRunning
    ? 'Looking up the mix design…'
    : failure
      ? `The mix design could not be looked up: ${failure.detail}`
      : findTask.lastValue;

  return {
    text: isSameValue(findTask.last?.args[0], siteIds) ? outcome : undefined,
    find: () => findTask.start(siteIds),
  };
}
