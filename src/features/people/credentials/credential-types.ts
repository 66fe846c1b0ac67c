import { credentialTypeList } from '@features/organizations/reference-data/credential-type-list';
import { SessionUser } from '@session/user/session-user';
import { referenceScreens } from '@ui/reference-lists/reference-screens';

export const credentialTypes = credentialTypeList('customer', {
  title: 'Credential Types',
  kind: 'Credential Type',
  about: 'The licenses, courses and certificates that the customer tracks for its people.',
  canEdit: (route) => route.use(SessionUser).isManagerOfCustomer,
  pageTitle: (id) => `Credential Type #${id}`,
});

export const screens = referenceScreens(credentialTypes);
