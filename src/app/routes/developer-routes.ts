import { projects } from './shared-subtrees';

export const DEVELOPER_ROUTES = [
  ...projects('developer'),
  'certification-requirements.show',
  'eticketing.show',
  'memberships.show.edit',
  'reference-types.show',
  'trucker-certification-classifications.show.certifications.show',
];
