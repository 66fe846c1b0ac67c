import { validates } from '@core/validation/validates';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { isInAdminArea } from '../list-rights';

const list = referenceList({
  type: 'application-setting',
  title: 'Application Settings',
  kind: 'Setting',
  icon: 'settings',
  about: 'Keys and values that hold for the whole platform.',
  canEdit: isInAdminArea,
  fields: {
    key: fields.text({ rules: validates.presence({ message: 'Key cannot be blank' }) }),
    value: fields.longText({ rules: validates.presence({ message: 'Value cannot be blank' }) }),
    description: fields.longText(),
  },
});

export const screens = referenceScreens(list);
