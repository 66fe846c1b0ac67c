import { validates } from '@core/validation/validates';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { isInAdminArea } from '../list-rights';

const list = referenceList({
  type: 'incident-tag',
  title: 'Incident Tags',
  kind: 'Incident Tag',
  icon: 'incident',
  about: 'The labels by which incidents are sorted and found.',
  canEdit: isInAdminArea,
  fields: {
    name: fields.text({ rules: validates.presence({ message: 'Name cannot be blank' }) }),
    slug: fields.text({
      rules: validates.presence({ message: 'Slug cannot be blank' }),
      hint: 'A key that stays the same when the name changes.',
    }),
    description: fields.longText(),
  },
});

export const screens = referenceScreens(list);
