import { validates } from '@core/validation/validates';
import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { developerScope, granted } from './developer-scope';

export const screens = referenceScreens(
  referenceList({
    type: 'developer-certified-weigher',
    title: 'Certified Weighers',
    kind: 'Weigher',
    icon: 'balance-scale',
    about: 'The people whose weights this developer accepts. A plan names one of them.',
    query: { include: 'developer,user', meta: { developer_certified_weigher: 'can_delete' } },
    scope: developerScope,
    canEdit: granted('current_user_can_manage_certified_weighers'),
    canDelete: (weigher) => weigher.meta.can_delete,
    fields: {
      userId: {
        label: 'Person',
        rules: validates.presence(),
        input: (props) => <UserPicker {...props} hint="Type a name to search everyone." />,
        show: (_, weigher) => weigher.user?.name,
      },
      number: fields.text({ label: 'Certificate number' }),
      isActive: fields.flag({ label: 'Active' }),
    },
  }),
);
