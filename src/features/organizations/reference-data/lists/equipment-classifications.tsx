import { validates } from '@core/validation/validates';
import { formatKey } from '@lib/labels/key-labels';
import {
  type EquipmentClassification,
  EQUIPMENT_CLASSIFICATION_SHOW_INCLUDES,
} from '@records/equipment/equipment-classification';
import { hideSidebar } from '@session/layout/sidebar';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { isInAdminArea } from '../list-rights';
import { mobilizationMethodField } from '../mobilization-method-field';
import { ParentClassificationPicker } from '../parent-classification-picker';
import { recordLinks } from '../record-links';

const list = referenceList({
  type: 'equipment-classification',
  title: 'Equipment Classifications',
  kind: 'Equipment Classification',
  icon: 'equipment',
  about: 'The kinds of equipment that a plan can require.',
  query: { include: EQUIPMENT_CLASSIFICATION_SHOW_INCLUDES.join(',') },
  canEdit: isInAdminArea,
  editBehaviours: [hideSidebar()],
  notFoundMessage: (id) => `A equipment classification with id ${id} was not found.`,
  fields: {
    name: fields.text({ rules: validates.presence() }),
    abbreviation: fields.text({ align: 'center', rules: validates.presence() }),
    mobilizationMethod: {
      ...mobilizationMethodField,
      show: (own, { calculatedMobilizationMethod: inForce }) =>
        own ? formatKey(own) : inForce && `${formatKey(inForce)} (inherited)`,
    },
    parentId: {
      label: 'Parent Equipment Classification',
      input: (props, child) => <ParentClassificationPicker {...props} child={child} />,
      show: (_id, { parent }) => links(parent),
    },
    children: { label: 'Child Equipment Classifications', show: links },
  },
});

function links(related: EquipmentClassification | readonly EquipmentClassification[] | null) {
  return recordLinks(related, '~equipment-classifications.show', 'equipment_classification_id');
}

export const screens = referenceScreens(list);
