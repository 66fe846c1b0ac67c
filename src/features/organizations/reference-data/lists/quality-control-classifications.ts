import { validates } from '@core/validation/validates';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { branchScope } from '../branch-scope';
import { managesBranch } from '../list-rights';

const list = referenceList({
  type: 'quality-control-classification',
  title: 'Quality Control Classifications',
  kind: 'Classification',
  icon: 'flask',
  about: "The checks that can be required of a plan's materials.",
  query: { include: 'broker' },
  scope: branchScope,
  canEdit: managesBranch,
  canDelete: () => true,
  pageTitle: (id) => `Quality Control Classification #${id}`,
  fields: {
    name: fields.text({ rules: validates.presence() }),
    description: fields.longText(),
  },
});

export const screens = referenceScreens(list);
