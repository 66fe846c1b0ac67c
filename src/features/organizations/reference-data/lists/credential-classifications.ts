import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { credentialTypeList } from '../credential-type-list';
import { managesBranch } from '../list-rights';

const list = credentialTypeList('broker', {
  title: 'Credential Classifications',
  kind: 'Credential Classification',
  about: 'The licenses, courses and certificates that the branch tracks for its people.',
  canEdit: managesBranch,
});

export const screens = referenceScreens(list);
