import { validates } from '@core/validation/validates';
import { Store } from '@data/store/store';
import { fields } from '@ui/reference-lists/fields';
import { ReferenceCard } from '@ui/reference-lists/reference-card';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { branchScope } from '../branch-scope';
import { belongsToBranch } from '../list-rights';

const name = fields.text({ rules: validates.presence({ message: 'required' }) });

const craftClasses = referenceList({
  type: 'craft-class',
  title: 'Craft Classes',
  kind: 'Craft Class',
  icon: 'hard-hat',
  about: 'Each laborer holds one class of a craft.',
  query: { include: 'craft,laborers' },
  scope(route) {
    return { filter: branchScope(route).filter, values: { craftId: route.param('craft_id') } };
  },
  canEdit: belongsToBranch,
  canDelete: () => true,
  fields: {
    name,
    code: fields.text(),
    isValidForDrivers: fields.flag({ label: 'Valid for Drivers' }),
  },
});

const crafts = referenceList({
  type: 'craft',
  title: 'Laborer Crafts',
  kind: 'Craft',
  icon: 'hard-hat',
  about: 'The trades by which the branch sorts its laborers.',
  query: { include: 'broker' },
  scope: branchScope,
  *load(route) {
    const branch = yield* route.use(Store).find('broker', route.param('branch_id'));

    return yield* branch.reloadRelationship('crafts', { include: 'broker' });
  },
  canEdit: belongsToBranch,
  canDelete: () => true,
  fields: { name, code: fields.text() },
  details: () => <ReferenceCard list={craftClasses} />,
});

export const screens = referenceScreens(crafts);
