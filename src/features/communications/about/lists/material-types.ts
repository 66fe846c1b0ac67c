import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';

const list = referenceList({
  type: 'material-type',
  title: 'Material Types',
  kind: 'Material Type',
  icon: 'material-type',
  about: 'What plants and quarries sell, and what jobs haul away.',
  paged: { sort: 'name' },
  scope: () => ({ filter: { 'has-material-supplier': false }, values: {} }),
  fields: { displayName: fields.text({ label: 'Name' }) },
});

export const screens = referenceScreens(list);
