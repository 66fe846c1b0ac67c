import { validates } from '@core/validation/validates';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { branchScope } from '../branch-scope';
import { BusinessUnitCustomers } from '../business-unit-customers';
import { managesBranch } from '../list-rights';

const list = referenceList({
  type: 'business-unit',
  title: 'Business Units',
  kind: 'Business Unit',
  icon: 'business-unit',
  about: "The divisions of the branch's work, by which plans and reports can be filtered.",

  query: { include: 'broker' },
  scope: branchScope,
  canCreate: managesBranch,
  canEdit: () => true,
  canDelete: () => true,
  returnsToList: true,

  details: (unit) => <BusinessUnitCustomers unit={unit} />,

  fields: {
    companyName: fields.text({ rules: validates.presence() }),
    externalId: fields.text({ label: 'External ID', hint: 'What your other systems call this unit.' }),
  },
});

export const screens = referenceScreens(list);
