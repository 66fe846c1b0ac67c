import { useQueryAll } from '@data/loading/use-query-all';
import { MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { joinPresent } from '@lib/text/join';
import type { MaterialSiteReadingMaterialType } from '@records/plant-readings/material-site-reading-material-type';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

interface Props {
  siteIds: readonly string[];
  supplierId: string;
  isSiteLevel?: boolean;
}

/** Lists the names that plants use in their readings, with the material type that each name stands for. */
export const ReadingTypesList = observer(function ReadingTypesList({
  siteIds,
  supplierId,
  isSiteLevel,
}: Props) {
  const types = useQueryAll('material-site-reading-material-type', {
    ids: { 'material-site': siteIds },
    include: 'material-site,material-type',
    only: ({ materialSiteId }) => siteIds.includes(materialSiteId ?? ''),
  });

  return (
    <LoadedList
      aria-label="Reading material types"
      from={types}
      empty={{
        icon: 'material-type',
        title: 'No reading material types',
        description: "They appear once a plant's readings name a material.",
      }}
    >
      {(type) => (
        <ListItem
          link={{
            to: '~material-sites.show.material-site-reading-material-types.show',
            params: {
              material_site_id: type.materialSiteId ?? '',
              material_site_reading_material_type_id: type.id,
            },
          }}
          title={joinPresent(['Mix code', type.externalId])}
          subtitle={!isSiteLevel && type.materialSite?.name}
          aside={<ReadingTypeField type={type} supplierId={supplierId} isLabelHidden />}
        />
      )}
    </LoadedList>
  );
});

interface FieldProps {
  type: MaterialSiteReadingMaterialType;
  supplierId: string;
  isLabelHidden?: boolean;
}

export const ReadingTypeField = observer(function ReadingTypeField({
  type,
  supplierId,
  ...look
}: FieldProps) {
  const field = useAutosaveField(type, 'materialTypeId', {
    label: joinPresent(['Material type of', type.externalId]),
    query: { include: 'material-site,material-type' },
  });

  return (
    <MaterialTypePicker
      {...field}
      {...look}
      supplierId={supplierId}
      blankLabel="No material type"
      isClearable
      className="relative w-64"
    />
  );
});
