import { resource } from '@demo/engine/resource';

export const certifications = resource('certifications', {
  required: ['certification-type', 'certifies'],
  topMeta: () => ({ statuses: ['editing', 'submitted', 'approved', 'rejected'] }),
});

export const certificationTypes = resource('certification-types', {
  required: ['name', 'broker', 'can-apply-to'],
  computed: { 'can-delete': (type) => type.many('certifications').length === 0 },
  topMeta: () => ({
    'can-apply-to-types': ['Trucker'],
    'can-be-requirement-of-types': ['Developer', 'Project', 'Job'],
  }),
});

export const credentialClassifications = resource('user-credential-classifications', {
  required: ['name', 'organization'],
  computed: { 'can-delete': (classification) => classification.many('user-credentials').length === 0 },
});
