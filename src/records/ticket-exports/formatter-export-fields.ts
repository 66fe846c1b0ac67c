import { belongsTo, dateTime, json, string } from '@core/store/fields';

/** One run of a formatter. It is "processing" until the server has made the file. */
export const formatterExportFields = {
  organizationFormatter: belongsTo('organization-formatter'),

  status: string({ readOnly: true }),
  body: json<string>({ readOnly: true }),
  fileName: string({ readOnly: true }),
  mimeType: string({ readOnly: true }),
  formatterFunctionResults: json({ readOnly: true }),
  formatterErrorsDetails: json({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user'),
  broker: belongsTo('broker'),
  organization: belongsTo('organization', { polymorphic: true }),
};
