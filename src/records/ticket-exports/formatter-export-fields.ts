import { belongsTo, dateTime, json, string } from '@core/store/fields';

/** The statuses of a file that the server has finished. Before, it is "processing". */
const FORMATTER_FILE_STATUSES = ['processed', 'not_processed'] as const;

/** The fields of a file that a formatter has written. */
export const formatterFileFields = {
  organizationFormatter: belongsTo('organization-formatter'),

  status: string<(typeof FORMATTER_FILE_STATUSES)[number] | 'processing'>({ readOnly: true }),
  body: json<string>({ readOnly: true }),
  fileName: string({ readOnly: true }),
  mimeType: string({ readOnly: true }),
  formatterErrorsDetails: json({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
};

/** The fields of a file that a user has requested for an organization. */
export const formatterExportFields = {
  ...formatterFileFields,

  formatterFunctionResults: json({ readOnly: true }),
  createdBy: belongsTo('user'),
  broker: belongsTo('broker'),
  organization: belongsTo('organization', { polymorphic: true }),
};
