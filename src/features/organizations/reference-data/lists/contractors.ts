import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { branchScope } from '../branch-scope';
import { belongsToBranch } from '../list-rights';

const list = referenceList({
  type: 'contractor',
  title: 'Contractors',
  kind: 'Contractor',
  icon: 'contractor',
  about: 'The parties to which the branch can assign a plan.',

  query: { include: 'broker' },
  paged: { sort: 'name', page: { limit: 10 } },
  scope: branchScope,
  canEdit: belongsToBranch,
  canDelete: () => true,

  fields: {
    name: fields.text(),
    broker: { label: 'Branch', isUnlisted: true, show: (broker) => broker?.companyName },
  },
});

export const screens = referenceScreens(list);
