import { belongsTo, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to copy a template agreement to an organization. The copy is ready when `processedAt` is set. */
export class RateAgreementCopier extends record('rate-agreement-copier', {
  note: string,
  scheduledAt: dateTime,
  targetOrganization: belongsTo('organization', { polymorphic: true }),
  rateAgreementTemplate: belongsTo('rate-agreement'),
  broker: belongsTo('broker'),

  processedAt: dateTime({ readOnly: true }),
  workResults: json({ readOnly: true }),
  workErrors: json({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
}) {}
