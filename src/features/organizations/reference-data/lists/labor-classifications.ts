import { validates } from '@core/validation/validates';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { isInAdminArea } from '../list-rights';
import { mobilizationMethodField } from '../mobilization-method-field';

const list = referenceList({
  type: 'labor-classification',
  title: 'Labor Classifications',
  kind: 'Labor Classification',
  icon: 'laborer',
  about: 'The roles that people have in a crew.',
  canEdit: isInAdminArea,
  notFoundMessage: (id) => `A labor classification with id ${id} was not found.`,
  fields: {
    name: fields.text({ rules: validates.presence() }),
    abbreviation: fields.text({ align: 'center', rules: validates.presence() }),
    mobilizationMethod: mobilizationMethodField,
    isTimeCardApprover: fields.flag({ label: 'Time Card / Time Sheet Approver' }),
    allowColors: fields.flag({ label: 'Allow Colors' }),
    isManager: fields.flag({ label: 'Manager?' }),
    canManageProjects: fields.flag({ label: 'Can Manage Projects?' }),
  },
});

export const screens = referenceScreens(list);
