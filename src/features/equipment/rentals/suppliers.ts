import { validates } from '@core/validation/validates';
import { branchScope } from '@features/organizations/reference-data/branch-scope';
import { managesBranch } from '@features/organizations/reference-data/list-rights';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';

export const screens = referenceScreens(
  referenceList({
    type: 'equipment-supplier',
    title: 'Equipment Suppliers',
    kind: 'Supplier',
    icon: 'warehouse',
    about: 'The firms from which the branch rents equipment.',
    query: { include: 'broker', meta: { equipment_supplier: 'current_user_can_destroy' } },
    scope: branchScope,
    canEdit: managesBranch,
    canDelete: (supplier) => supplier.currentUserCanDestroy,
    fields: { name: fields.text({ rules: validates.presence() }) },
  }),
);
