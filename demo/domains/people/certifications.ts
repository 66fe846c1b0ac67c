import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

export const certifications = resource('certifications', {
  required: ['certification-type', 'certifies'],
  filters: {
    broker: 'certification-type.broker',
    'by-certifies': (certification, { text }) =>
      certification.one('certifies')?.reference === text.split('|').toReversed().join('|'),
    'expires-before': (certification, { text }) => expiresBefore(certification, text),
    'expires-within-days': (certification, { text }) =>
      expiresBefore(certification, certification.db.calendar.day(Number(text) + 1)) &&
      !expiresBefore(certification, certification.db.calendar.day(0)),
  },
  dependents: ['file-attachments'],
  topMeta: () => ({ statuses: ['editing', 'submitted', 'approved', 'rejected'] }),
});

function expiresBefore(certification: Row, day: string): boolean {
  const expiresAt = certification.text('expires-at');
  return expiresAt !== '' && expiresAt < day;
}

export const certificationRequirements = resource('certification-requirements', {
  required: ['certification-type', 'required-by'],
});

export const certificationTypes = resource('certification-types', {
  required: ['name', 'broker', 'can-apply-to'],
  computed: { 'can-delete': (type) => type.many('certifications').length === 0 },
  topMeta: () => ({
    'can-apply-to-types': ['Trucker'],
    'can-be-requirement-of-types': ['Broker', 'Developer', 'Project', 'Job'],
  }),
});

export const credentialClassifications = resource('user-credential-classifications', {
  required: ['name', 'organization'],
  computed: { 'can-delete': (classification) => classification.many('user-credentials').length === 0 },
});
